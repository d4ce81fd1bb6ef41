import { queryClient } from "./queryClient";
import { read } from "./reads";

afterEach(() => {
  jest.restoreAllMocks();
  queryClient.clear();
});

test.each([undefined, 3_600_000])(
  "fresh for %s ms, an answer is old once the phone's clock was set back",
  async (fresh) => {
    const answer = jest.fn(async () => "an answer");
    const ask = () => queryClient.fetchQuery({ ...read(["prices", fresh], "/prices", { fresh }), queryFn: answer });
    await ask();
    await ask();
    expect(answer).toHaveBeenCalledTimes(1);
    jest.spyOn(Date, "now").mockReturnValue(Date.now() - 600_000);
    await ask();
    expect(answer).toHaveBeenCalledTimes(2);
  },
);
