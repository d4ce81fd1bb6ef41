const preset = require("jest-expo/android/jest-preset");

const shippedAsModules = "use-intl|intl-messageformat|@formatjs/.*|@eloqnt/.*|@schummar/.*|idb-keyval|";
module.exports = {
  testTimeout: 30_000, // milliseconds: a first run translates the whole app while it tests
  ...preset,
  roots: ["<rootDir>/src", "<rootDir>/simulation"],
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    // The icons ship as .mjs, which jest doesn't load.
    "^lucide-react-native/icons/(.*)$": "<rootDir>/node_modules/lucide-react-native/dist/cjs/icons/$1.js",
  },
  setupFiles: [...preset.setupFiles, "<rootDir>/scripts/jestSetup.js"],
  setupFilesAfterEnv: ["<rootDir>/scripts/jestPatience.js"],
  transformIgnorePatterns: preset.transformIgnorePatterns.map((pattern) =>
    pattern.replace("(?!(", `(?!(${shippedAsModules}`),
  ),
};
