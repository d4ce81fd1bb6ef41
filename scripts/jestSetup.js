// What jest lacks of a phone. The router takes its server path without a navigator.
globalThis.navigator = { product: "ReactNative" };

jest.mock("@react-native-community/netinfo", () => require("@react-native-community/netinfo/jest/netinfo-mock.js"));
jest.mock("expo-crypto", () => ({ randomUUID: () => require("node:crypto").randomUUID() }));
jest.mock("expo-secure-store", () => {
  const held = new Map();
  return {
    getItemAsync: async (key) => held.get(key) ?? null,
    setItemAsync: async (key, text) => void held.set(key, text),
    deleteItemAsync: async (key) => void held.delete(key),
  };
});
// The phone's key-value store as the browser build has it, over an IndexedDB in memory.
jest.mock("@/core/device/kv", () => {
  require("fake-indexeddb/auto");
  return require("@/core/device/kv.web.ts");
});
jest.mock("react-native-safe-area-context", () => require("react-native-safe-area-context/jest/mock").default);
// The list measures its rows before it draws any, and nothing has a size here.
jest.mock("@legendapp/list/react-native", () => ({ LegendList: require("react-native").FlatList }));
