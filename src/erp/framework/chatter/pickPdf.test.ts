import { pickDocument } from "@/core/device/documentPicker";
import { pickPdf } from "./pickPdf";

jest.mock("@/core/device/documentPicker", () => ({ pickDocument: jest.fn() }));
const picks = jest.mocked(pickDocument);
const MOST = 10 * 1024 * 1024; // bytes

test("a PDF of the greatest size is taken, one byte more is not; one without a name gets one", async () => {
  picks.mockResolvedValue({ uri: "file:///a", size: MOST });
  await expect(pickPdf()).resolves.toEqual({ uri: "file:///a", name: "document.pdf", type: "application/pdf" });
  picks.mockResolvedValue({ uri: "file:///a", size: MOST + 1 });
  await expect(pickPdf()).rejects.toMatchObject({ code: "file_too_large" });
  picks.mockResolvedValue(null);
  await expect(pickPdf()).resolves.toBeNull();
});
