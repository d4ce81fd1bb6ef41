// Stands in for the router's own module of this name: see metro.config.js.
import { getStateFromPath as amongAll } from "expo-router/build/fork/getStateFromPath";

type Screens = { [name: string]: string | { path: string; screens?: Screens } };

/**
 * The screens that an address opens. At each start and each move the router makes patterns of all the routes that it is
 * given and sorts them, which takes a slow phone longer than drawing the screen: it is given only those that may fit.
 */
export const getStateFromPath: typeof amongAll = (address, options, segments) =>
  amongAll(
    withoutRepeats(address),
    options && { ...options, screens: fitting(options.screens as Screens, address) as never },
    segments,
  );

function fitting(screens: Screens, address: string): Screens {
  const kept: Screens = {};
  for (const name in screens) {
    const screen = screens[name]!;
    const path = typeof screen === "string" ? screen : screen.path;
    if (!mayFit(path, address)) continue;
    if (typeof screen === "string") kept[name] = screen;
    else {
      const inner = fitting(screen.screens ?? {}, address);
      if (Object.keys(inner).length) kept[name] = { ...screen, screens: inner };
      else if (address.includes(path)) kept[name] = screen; // the layout itself is meant, perhaps
    }
  }
  return kept;
}

/** Screens take each parameter for one text: of a repeated one the first counts. The router would make a list of it. */
function withoutRepeats(address: string): string {
  const [, path, query, hash] = /^([^?#]*)\?([^#]*&[^#]*)(.*)$/s.exec(address) ?? [];
  if (query === undefined) return address;
  const names = new Set<string | undefined>();
  const kept = query.split("&").filter((pair) => {
    const [name] = new URLSearchParams(pair).keys();
    return !names.has(name) && names.add(name);
  });
  return `${path}?${kept.join("&")}${hash}`;
}

/** No address has to spell a group, a parameter or "all the rest". */
const mayFit = (path: string, address: string) =>
  path.split("/").every((word) => "(:*".includes(word.charAt(0)) || address.includes(word));
