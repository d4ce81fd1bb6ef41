/*
 * Checks, on the shared query client and with faked answers, when a cached answer is asked for
 * again and what a refused one leaves behind. Since the client outlives each test, cache and mocks
 * are reset in between.
 */
import { isErpContext } from "@/contract/answers";
import { queryClient } from "./queryClient";
import { erpRead, read } from "./reads";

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
    // The stored answer now lies ten minutes in the future, so its age is negative and a plain age
    // limit would still count it as fresh.
    jest.spyOn(Date, "now").mockReturnValue(Date.now() - 600_000);
    await ask();
    expect(answer).toHaveBeenCalledTimes(2);
  },
);

test("what says nothing of the space doesn't take the place of what is known of it", async () => {
  const context = { company: { name: "Kivu" }, user: {}, apps: [], builtins: [] };
  const ask = () =>
    queryClient.fetchQuery({ ...erpRead("kivu", ["context"], "context", { isAnswer: isErpContext }), retry: false });
  const answer = jest.spyOn(global, "fetch").mockResolvedValueOnce(Response.json(context));
  await ask();
  // Without this the second ask could be served from the cache and never meet the empty answer.
  await queryClient.invalidateQueries();
  answer.mockResolvedValueOnce(Response.json({}));
  await expect(ask()).rejects.toMatchObject({ status: 502 });
  expect(queryClient.getQueryData(["erp", "kivu", "context"])).toEqual(context);
});
