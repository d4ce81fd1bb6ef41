import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen } from "expo-router/testing-library";
import { Text } from "react-native";
import { withTexts } from "@/ui/testing/withTexts";
import { ScannerScreen } from "./ScannerScreen";
import { holdScan, openScanner, type ScanOptions, type ScanResult, scanRequest } from "./useScanner";

type Camera = { onBarcodeScanned?: (read: { data: string; type: string }) => void; onMountError: () => void };
let mockCamera: Camera;
let mockPermission: { granted: boolean; canAskAgain: boolean };
const mockAsk = jest.fn(async () => {});
jest.mock("expo-camera", () => ({
  CameraView(props: Camera) {
    mockCamera = props;
    return null;
  },
  useCameraPermissions: () => [mockPermission, mockAsk, jest.fn()],
}));
jest.mock("expo-haptics", () => ({
  NotificationFeedbackType: {},
  notificationAsync: () => Promise.reject(new Error("This phone can't vibrate.")),
}));

const Named = (name: string) => () => <Text>{name}</Text>;

let app: ReturnType<typeof renderRouter>;
beforeEach(() => {
  jest.useFakeTimers();
  mockPermission = { granted: true, canAskAgain: true };
  app = renderRouter(
    { index: Named("stock"), article: Named("article"), scanner: ScannerScreen },
    { wrapper: withTexts() },
  );
});
afterEach(() => jest.useRealTimers());

/** Lets the time pass, and what it brings about settle. */
const wait = (ms: number) => act(async () => jest.advanceTimersByTime(ms));

async function scan(options?: ScanOptions) {
  const results: (ScanResult | null)[] = [];
  await act(async () => void openScanner(options).then((result) => results.push(result)));
  return results;
}
const read = (data: string) => act(async () => mockCamera.onBarcodeScanned?.({ data, type: "ean13" }));
const press = (name: string) => act(async () => fireEvent.press(screen.getByRole("button", { name })));

test("the caller has the first code once the scanner has left, and may open a page at once", async () => {
  const results: unknown[] = [];
  await act(
    async () =>
      void openScanner({ title: "Chercher" }).then((result) => {
        results.push(result);
        router.push("/article" as "/");
      }),
  );
  expect(screen.getByRole("heading", { name: "Chercher" })).toBeOnTheScreen();
  await read("   ");
  const { onBarcodeScanned: burst } = mockCamera;
  await act(async () => {
    burst?.({ data: " 6001 ", type: "ean13" });
    burst?.({ data: "6002", type: "ean13" });
  });
  await wait(400);
  expect([results, app.getPathname()]).toEqual([[], "/scanner"]);
  await wait(1000);
  expect([results, app.getPathname()]).toEqual([[{ code: "6001", format: "ean13" }], "/article"]);
  act(() => router.back());
  expect(app.getPathname()).toBe("/");
});

test("a scanner closed while it shows a code still hands it over", async () => {
  const results = await scan();
  await read("6001");
  await press("Fermer le scanner");
  await wait(1000);
  expect([results, app.getPathname()]).toEqual([[{ code: "6001", format: "ean13" }], "/"]);
});

test("a code can be typed where the camera can't be used", async () => {
  const results = await scan();
  await act(async () => mockCamera.onMountError());
  expect(screen.getByText(/n'a pas pu démarrer/)).toBeOnTheScreen();
  await press("Saisir le code");
  fireEvent.changeText(screen.getByLabelText("Code"), "  ");
  expect(screen.getByRole("button", { name: "Valider" })).toBeDisabled();
  fireEvent.changeText(screen.getByLabelText("Code"), " RIZ 25 ");
  await press("Valider");
  await wait(0);
  expect([results, app.getPathname()]).toEqual([[{ code: "RIZ 25", format: "manual" }], "/"]);
});

test.each([
  [true, "Autoriser l'appareil photo"],
  [false, "Ouvrir les réglages"],
])("the phone is always asked; after a no (may ask again: %s) there is a way on", async (canAskAgain, way) => {
  mockPermission = { granted: false, canAskAgain };
  await scan({ manual: false });
  await press("Autoriser l'appareil photo");
  expect(
    screen.getAllByRole("button").map((button) => button.props["aria-label"] ?? button.props.accessibilityLabel),
  ).toEqual(["Fermer le scanner", way]);
});

test("whoever taps beside the phone's question is asked again; after a second no the settings are the way", async () => {
  mockPermission = { granted: false, canAskAgain: false };
  mockAsk.mockImplementation(() => new Promise((answer) => setTimeout(answer, 2000)));
  await scan();
  for (let time = 0; time < 2; time++) {
    expect(screen.queryByRole("button", { name: "Ouvrir les réglages" })).toBeNull();
    await press("Autoriser l'appareil photo");
    await wait(2000);
  }
  expect(screen.getByRole("button", { name: "Ouvrir les réglages" })).toBeOnTheScreen();
});

test("a double tap opens one scanner, for the second caller", async () => {
  const results: unknown[] = [];
  await act(async () => {
    void openScanner().then((result) => results.push(["first", result]));
    void openScanner().then((result) => results.push(["second", result]));
  });
  await read("6001");
  await wait(1000);
  expect(results).toEqual([
    ["first", null],
    ["second", { code: "6001", format: "ean13" }],
  ]);
  expect(app.getPathname()).toBe("/");
});

test("a request ends with its last hold, unless it is held again at once", async () => {
  const results = await scan({ hint: "Code du carton" });
  const request = app.getSearchParams().request as string;
  const release = holdScan(request);
  await press("Fermer le scanner");
  await wait(10);
  expect([results, scanRequest(request).hint]).toEqual([[], "Code du carton"]);
  release();
  const releaseAgain = holdScan(request);
  await wait(10);
  expect(results).toEqual([]);
  releaseAgain();
  await wait(10);
  expect([results, scanRequest(request)]).toEqual([[null], {}]);
});
