const preset = require("jest-expo/android/jest-preset");

const shippedAsModules = "use-intl|intl-messageformat|@formatjs/.*|@eloqnt/.*|@schummar/.*|idb-keyval|";
module.exports = {
  ...preset,
  roots: ["<rootDir>/src"],
  setupFiles: [...preset.setupFiles, "<rootDir>/scripts/jestSetup.js"],
  transformIgnorePatterns: preset.transformIgnorePatterns.map((pattern) =>
    pattern.replace("(?!(", `(?!(${shippedAsModules}`),
  ),
};
