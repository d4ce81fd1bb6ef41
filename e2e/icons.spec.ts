import { readdirSync, readFileSync } from "node:fs";
import { outlineOf, type Stroke } from "../src/ui/iconOutline";
import { expect, test } from "./test";

const ICONS = "node_modules/lucide-react-native/dist/esm/icons";

/** From the icon's source: importing it would load React Native. */
function strokesOf(name: string): Stroke[] {
  const data = readFileSync(`${ICONS}/${name}.mjs`, "utf8").match(/const __iconData = (.*?\n});/s)?.[1];
  return new Function(`return ${data}`)()?.node ?? strokesOf(aliasOf(name));
}
const aliasOf = (name: string) => readFileSync(`${ICONS}/${name}.mjs`, "utf8").match(/from '\.\/(.*)\.mjs'/)![1]!;

function usedIcons(): string[] {
  const files = readdirSync("src", { recursive: true, encoding: "utf8" }).filter((file) => /\.tsx?$/.test(file));
  const code = files.map((file) => readFileSync(`src/${file}`, "utf8")).join();
  return [...new Set(code.match(/(?<="lucide-react-native\/icons\/)[\w-]+/g))];
}

const markupOf = ([shape, attributes]: Stroke) =>
  `<${shape} ${Object.entries(attributes)
    .map(([name, value]) => `${name}="${value}"`)
    .join(" ")}/>`;

test("drawn as one path, each icon looks as its author drew it", async ({ page }) => {
  const icons = [...usedIcons(), "database", "navigation"].map((name) => {
    const strokes = strokesOf(name); // the last two have an ellipse and a polygon
    return { name, drawings: [strokes.map(markupOf).join(""), `<path d="${outlineOf(strokes)}"/>`] };
  });
  expect(icons.length).toBeGreaterThan(100);

  const unlike = await page.evaluate(async (all) => {
    const SIZE = 96;
    async function inkOf(drawing: string) {
      const picture = new Image();
      picture.src = `data:image/svg+xml,${encodeURIComponent(
        `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 24 24" fill="none"
          stroke="black" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${drawing}</svg>`,
      )}`;
      await picture.decode();
      const canvas = new OffscreenCanvas(SIZE, SIZE).getContext("2d")!;
      canvas.drawImage(picture, 0, 0);
      return canvas.getImageData(0, 0, SIZE, SIZE).data;
    }
    const names: string[] = [];
    for (const { name, drawings } of all) {
      const [theirs, ours] = await Promise.all(drawings.map(inkOf));
      if (theirs!.some((ink, at) => Math.abs(ink - ours![at]!) > 192)) names.push(name); // of 255: edges differ
    }
    return names;
  }, icons);
  expect(unlike).toEqual([]);
});
