// What a person does with the phone, and reads on it. Each tap waits until its control is there and may be used.
import { until } from "./until";
import type { View, Views } from "./views";

/** An accessible name: the whole of it, or a pattern. */
export type Name = string | RegExp;

const textOf = ({ name, props, children }: View): string =>
  name === "RCTRawText" ? props.text : children.map(textOf).join(name === "RCTText" ? "" : " ");
const nameOf = (view: View): string => (view.props.accessibilityLabel ?? textOf(view)).trim();
const plain = (text: string) => text.replace(/\s/g, " "); // some spaces keep a line together
const fits = (text: string, name: Name) => (typeof name === "string" ? plain(text) === plain(name) : name.test(text));
const isField = ({ name }: View) => /TextInput/.test(name);
const isControl = (view: View) => view.props.focusable && view.props.accessible && !isField(view);

export function createFinger(views: Views, emit: (event: string, body: object) => void) {
  const texts = () =>
    views
      .shown()
      .filter(({ name }) => name === "RCTText")
      .map(textOf);
  const named = (kind: (view: View) => boolean, name: Name) =>
    views.shown().findLast((view) => kind(view) && fits(nameOf(view), name));
  const screen = () => `\n  on the screen: ${texts().join(" | ").slice(0, 1500)}`;

  /** Waits for what `found` gives; a failure tells what was on the screen instead. */
  const awaited = <T>(what: string, found: () => T) =>
    until(what, found).catch((failure) => {
      throw new Error(failure.message + screen());
    });
  const usable = (kind: (view: View) => boolean, name: Name) =>
    awaited(`"${name}", to be used`, () => {
      const view = named(kind, name);
      return view && !view.props.accessibilityState?.disabled && view.props.editable !== false ? view : undefined;
    });

  function touch(view: View, type: "topTouchStart" | "topTouchEnd"): void {
    const at = { pageX: 5, pageY: 5, locationX: 5, locationY: 5, timestamp: Date.now() };
    const point = { identifier: 0, target: view.tag, ...at };
    views.fire(view, type, { ...point, touches: type === "topTouchEnd" ? [] : [point], changedTouches: [point] });
  }

  return {
    texts,
    has: (name: Name) => texts().some((text) => fits(text, name)),
    hasControl: (name: Name) => !!named(isControl, name),
    controls: () => views.shown().filter(isControl).map(nameOf),
    fields: () => views.shown().filter(isField).map(nameOf),
    sees: (name: Name) => awaited(`the text "${name}"`, () => texts().find((text) => fits(text, name))),
    async press(name: Name): Promise<void> {
      const view = await usable(isControl, name);
      touch(view, "topTouchStart");
      touch(view, "topTouchEnd");
    },
    async type(name: Name, text: string): Promise<void> {
      const field = await usable(isField, name);
      views.fire(field, "topFocus");
      views.fire(field, "topChange", { text, eventCount: (field.props.mostRecentEventCount ?? 0) + 1 });
    },
    /** Pulls the screen down, to read it again. */
    pull: () => views.fire(named(({ name }) => name === "AndroidSwipeRefreshLayout", /^/)!, "topRefresh"),
    /** The phone's back button: a sheet hears of it before the screens do. */
    back(): void {
      const [top] = views.shown();
      if (top?.name === "RCTModalHostView") views.fire(top, "topRequestClose");
      else emit("hardwareBackPress", {});
    },
    /** The route in front, as its file is named, without the groups: "erp/[space]/contacts/index". */
    route: () =>
      views
        .shown()
        .flatMap(({ props }) => (props.screenId ? [props.screenId.replace(/-[\w-]{21}$/, "")] : []))
        .filter((name) => !/^\(\w+\)$/.test(name))
        .join("/"),
    awaited,
  };
}
