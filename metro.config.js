const { join } = require("node:path");
const { getDefaultConfig } = require("expo/metro-config");

const SOURCES = join(__dirname, "src");

/** By library and what it imports there: the module that it gets instead; null: an empty one. */
const STAND_INS = {
  "expo-router ../fork/getStateFromPath": join(SOURCES, "shell/navigation/getStateFromPath.ts"),
  "expo-router expo-symbols": null, // a font of a megabyte, for the icons of tabs that we don't use
  "lucide-react-native ../createLucideIcon.mjs": join(SOURCES, "ui/createIcon.tsx"),
  "zod ../locales/index.js": join(__dirname, "node_modules/zod/v4/locales/en.js"), // 60 languages that nobody is shown
};
const ANDROID_ONLY = "expo-router expo-symbols";
const unused = new Set(Object.keys(STAND_INS));

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push("wasm"); // the barcode reader of the browser build
config.resolver.resolveRequest = (context, name, platform) => {
  const library = context.originModulePath.match(/.*node_modules[\\/]([^\\/]+)/)?.[1];
  const request = `${library} ${name}`;
  const filePath = STAND_INS[request];
  unused.delete(request);
  if (filePath === null) return { type: "empty" };
  return filePath ? { type: "sourceFile", filePath } : context.resolveRequest(context, name, platform);
};

// A library that moves a file in an update would get its own module again without a word: no app is built then.
config.serializer.experimentalSerializerHook = ({ transformOptions: { dev, platform } }) => {
  if (platform === "web") unused.delete(ANDROID_ONLY);
  const isApp = !dev && !process.env.TEMBRA_ROUTES; // other pages needn't use them all
  if (isApp && unused.size) throw new Error(`metro.config.js: no longer imported: ${[...unused].join(", ")}`);
};

// What our code imports is loaded when it is first used: a module that must run in any case is imported bare, by the
// root layout. Libraries load as their authors tested them.
const libraries = new Proxy({}, { has: (_, path) => !path.startsWith(SOURCES) });
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...asked) => {
  const options = await getTransformOptions(...asked);
  return { ...options, transform: { ...options.transform, inlineRequires: { blockList: libraries } } };
};

// These settings are written into the code, and the cache would keep it with those of an earlier build.
const settings = Object.entries(process.env).filter(([name]) => /^(EXPO_PUBLIC|TEMBRA)_/.test(name));
config.cacheVersion = JSON.stringify(settings.sort());
module.exports = config;
