import { pickScreenshots } from "./pickScreenshots";

const mockAssets: object[] = [];
jest.mock("expo-image-picker", () => ({ launchImageLibraryAsync: async () => ({ assets: mockAssets }) }));
jest.mock("./files", () => ({ files: { sizeOf: async () => 2_000_000 } }));

test("what is told of a picture holds for the file that the picker made of it", async () => {
  const original = { fileSize: 30_000_000, fileName: "IMG_0042.heic", mimeType: "image/heic" };
  mockAssets.push({ ...original, uri: "file:///cache/1.jpeg" }, { uri: "file:///cache/2.gif", mimeType: "image/gif" });
  expect(await pickScreenshots(6)).toEqual([
    { uri: "file:///cache/1.jpeg", type: "image/jpeg", name: undefined, size: 2_000_000 },
    { uri: "file:///cache/2.gif", type: "image/gif", name: undefined, size: 2_000_000 },
  ]);
});
