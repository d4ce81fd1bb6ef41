// What a person does with the phone, and reads on it. Each tap waits until its control is there and may be used.
import { until } from "./until";
import type { View, Views } from "./views";

/** An accessible name: the whole of it, or a pattern. */
export type Name = string | RegExp;

const textOf = ({ name, props, children }: View): string =>
  name === "RCTRawText" ? props.text : children.map(textOf).join(name === "RCTText" ? "" : " ");
const plain = (text: string) => text.replace(/\s/g, " "); // some spaces keep a line together
const fits = (text: string, name: Name) => (typeof name === "string" ? plain(text) === plain(name) : name.test(text));
const isField = ({ name }: View) => /TextInput/.test(name);
const isControl = (view: View) => view.props.focusable && view.props.accessible && !isField(view);

export function createFinger(views: Views, emit: (event: string, body: object) => void) {
  /** As a screen reader tells it: an input that holds a text is still named by the label that it is tied to. */
  const nameOf = (view: View): string => {
    const { accessibilityLabel, accessibilityLabelledBy: label } = view.props;
    const named = label && views.shown().find(({ props }) => props.nativeID === label);
    return (accessibilityLabel ?? textOf(named ?? view)).trim();
  };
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

  let last = { pageY: 0, timestamp: 0 };
  function touch(view: View, type: "topTouchStart" | "topTouchEnd"): void {
    const point = { identifier: 0, target: view.tag, pageX: 5, locationX: 5, locationY: 5, ...last };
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
      last = { pageY: view.tag * 60, timestamp: Date.now() }; // each view lies elsewhere
      touch(view, "topTouchStart");
      touch(view, "topTouchEnd");
    },
    /** The second tap of a double tap: this has come to lie where the last press was. */
    async pressAgain(name: Name): Promise<void> {
      const view = await usable(isControl, name);
      last.timestamp += 250;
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
