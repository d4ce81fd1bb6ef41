import { pickPhoto } from "./pickPhoto";

const mockAnswers = { permission: {}, asked: {}, picked: {} as object | Error };
const mockResize = jest.fn();
const mockSave = jest.fn();
jest.mock("expo-image-picker", () => {
  const answer = async () => mockAnswers.permission;
  const ask = async () => mockAnswers.asked;
  const open = async () => {
    if (mockAnswers.picked instanceof Error) throw mockAnswers.picked;
    return mockAnswers.picked;
  };
  return {
    getCameraPermissionsAsync: answer,
    getMediaLibraryPermissionsAsync: answer,
    requestCameraPermissionsAsync: ask,
    requestMediaLibraryPermissionsAsync: ask,
    launchCameraAsync: open,
    launchImageLibraryAsync: open,
  };
});
jest.mock("expo-image-manipulator", () => {
  const image = {
    saveAsync: async (options: object) => (mockSave(options), { uri: "file:///saved.jpg" }),
    release() {},
  };
  const work = { resize: (size: object) => mockResize(size), renderAsync: async () => image, release() {} };
  return { SaveFormat: { JPEG: "jpeg" }, ImageManipulator: { manipulate: () => work } };
});

const picture = (width: number, height: number, fileName?: string) => ({
  assets: [{ uri: "x", width, height, fileName }],
});

beforeEach(() => {
  jest.clearAllMocks();
  Object.assign(mockAnswers, { permission: { granted: true }, picked: picture(10, 10) });
});

test.each([
  [4000, 3000, [[{ width: 1600 }]]],
  [3000, 4000, [[{ height: 1600 }]]],
  [2000, 2000, [[{ width: 1600 }]]],
  [1200, 900, []],
])("a picture of %d by %d is made small enough, and is always a JPEG", async (width, height, sizes) => {
  mockAnswers.picked = picture(width, height);
  await pickPhoto({ source: "camera" });
  expect(mockResize.mock.calls).toEqual(sizes);
  expect(mockSave).toHaveBeenCalledWith({ compress: 0.7, format: "jpeg" });
});

test.each([
  ["IMG_0042.HEIC", "IMG_0042.jpg"],
  ["scan.final.png", "scan.final.jpg"],
  ["ticket", "ticket.jpg"],
  [undefined, expect.stringMatching(/^photo-\d{13}\.jpg$/)],
])("%s is sent as %s", async (fileName, name) => {
  mockAnswers.picked = picture(10, 10, fileName);
  expect(await pickPhoto({ source: "library" })).toMatchObject({ uri: "file:///saved.jpg", name, type: "image/jpeg" });
});

test("a refusal says what was refused, and the phone is asked each time", async () => {
  Object.assign(mockAnswers, { permission: { granted: false, canAskAgain: false }, asked: { granted: false } });
  await expect(pickPhoto({ source: "camera" })).rejects.toMatchObject({ status: 0, code: "camera_denied" });
  await expect(pickPhoto({ source: "library" })).rejects.toMatchObject({ code: "photos_denied" });
  mockAnswers.asked = { granted: true };
  expect(await pickPhoto({ source: "library" })).not.toBeNull();
  mockAnswers.picked = Object.assign(new Error(), { code: "ERR_USER_REJECTED_PERMISSIONS" });
  await expect(pickPhoto({ source: "camera" })).rejects.toMatchObject({ code: "photos_denied" });
});

test("a change of mind is no failure, a broken camera is one", async () => {
  mockAnswers.picked = { canceled: true, assets: null };
  expect(await pickPhoto({ source: "camera" })).toBeNull();
  mockAnswers.picked = new Error("No camera app");
  await expect(pickPhoto({ source: "camera" })).rejects.toMatchObject({
    code: "photo_failed",
    message: "No camera app",
  });
});
