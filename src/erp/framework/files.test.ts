import { act, renderHook } from "@testing-library/react-native";
import { configureApi } from "@/core/api";
import { config } from "@/core/config";
import { download } from "@/core/device/downloads";
import { sharing } from "@/core/device/sharing";
import { apiImage, downloadFile, pdfName, shareFile, useApiToken } from "./files";

jest.mock("@/core/device/downloads", () => ({ download: jest.fn() }));
jest.mock("@/core/device/sharing", () => ({ sharing: { isAvailable: jest.fn(), open: jest.fn() } }));
jest.mock("expo-router", () => {
  const { useEffect } = jest.requireActual("react");
  return { useFocusEffect: (effect: () => void) => useEffect(effect, [effect]) };
});
const fetched = jest.mocked(download);
const { isAvailable, open } = jest.mocked(sharing);
const ask = jest.fn();

beforeEach(() => {
  jest.resetAllMocks();
  global.fetch = ask;
  config.apiUrl = "https://platform/api";
  fetched.mockResolvedValue("file:///cache/a.pdf");
  isAvailable.mockResolvedValue(true);
  open.mockResolvedValue(undefined);
});

test("a report is called by its title, or by what it is", () => {
  expect(pdfName("FAC/2024 / 001", "x")).toBe("FAC-2024-001.pdf");
  expect(pdfName("", "report_saleorder-7")).toBe("report_saleorder-7.pdf");
});

const json = (status: number, body: unknown) => new Response(JSON.stringify(body), { status });
test.each([
  ["the server's own reason", "HTTP 403", json(403, { code: "erp_forbidden" }), 403, "erp_forbidden"],
  ["no reason to be had", "Status: 403", new TypeError("timeout"), 403, "odoo_access_denied"],
  [
    "a reason that can't be read",
    "response has status: 404",
    new Response("<html>", { status: 404 }),
    404,
    "not_found",
  ],
  ["trouble on the server", "HTTP 500", new Response("", { status: 500 }), 500, "error"],
  ["trouble that has passed", "HTTP 500", new Response("%PDF", { status: 200 }), 500, "error"],
  ["no status", "Unable to resolve host", undefined, 0, "network"],
  ["a number that is no status", "http 4031 bytes", undefined, 0, "network"],
])("a download that fails tells why: %s", async (_, text, reason, status, code) => {
  fetched.mockRejectedValue(new Error(text));
  if (reason instanceof Error) ask.mockRejectedValue(reason);
  else ask.mockResolvedValue(reason);
  await expect(downloadFile("/files/1", "a.pdf")).rejects.toMatchObject({ status, code });
  expect(ask).toHaveBeenCalledTimes(reason ? 1 : 0);
});

test("a file goes to the share sheet with its type, or the phone says that it has none", async () => {
  await shareFile("/files/1", "a.jpg", { mimeType: "image/jpeg", dialogTitle: "Photo" });
  expect(fetched).toHaveBeenCalledWith("https://platform/api/files/1", "a.jpg", {});
  expect(open).toHaveBeenCalledWith("file:///cache/a.pdf", { type: "image/jpeg", title: "Photo" });
  isAvailable.mockResolvedValue(false);
  await expect(shareFile("/files/1", "a.pdf")).rejects.toMatchObject({ code: "sharing_unavailable" });
});

test("pictures keep a token that is still good, and the last one while none is to be had", async () => {
  jest.useFakeTimers();
  const tokens = [null, "first", "second", null];
  configureApi(
    async () => tokens.shift() ?? null,
    () => undefined,
  );
  const { result } = renderHook(() => useApiToken());
  const seen: (string | null)[] = [];
  for (let reads = 0; reads < 4; reads++) {
    await act(() => jest.advanceTimersByTimeAsync(reads && 25_000));
    seen.push(result.current);
  }
  expect(seen).toEqual([null, "first", "second", "second"]);
  expect(apiImage("/a", null)).toBeNull();
  expect(apiImage("/a", "first")?.cacheKey).toBe(apiImage("/a", "second")?.cacheKey);
});
