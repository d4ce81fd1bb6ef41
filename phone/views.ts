// The phone's views: the tree that React Native's renderer builds, without pixels. Each view is told a size, or lists would stay empty.
import type { Any, Engine, Report } from "./engine";

export const SCREEN = { width: 360, height: 800, insets: { top: 24, bottom: 48, left: 0, right: 0 } };

export type View = { tag: number; name: string; props: Record<string, Any>; handle: object; children: View[] };
export type Views = ReturnType<typeof createViews>;

const TEXTS = /^RCT(Virtual)?Text$|TextInput|SelectableText/;
const FULL_HEIGHT = /ScrollView|Screen|SafeArea/;
const ROW_HEIGHT = 60;

export function createViews(engine: Engine, report: Report) {
  let roots: View[] = [];
  let handler: (handle: object, type: string, event: object) => void = () => {};
  const current = new Map<number, View>(); // by tag: a view is made anew when its properties change
  const measured = new WeakSet<object>();
  const modals = new Set<number>(); // in the order in which they opened: the last one lies on top

  const fire = (view: View, type: string, event: object = {}) =>
    engine.call(handler, view.handle, type, { target: view.tag, ...event });

  function frameOf(view: View) {
    const { props, name } = current.get(view.tag) ?? view;
    const isTall = FULL_HEIGHT.test(name) || props.flex;
    const width = typeof props.width === "number" ? props.width : SCREEN.width;
    const height = typeof props.height === "number" ? props.height : isTall ? SCREEN.height : ROW_HEIGHT;
    return { x: 0, y: 0, width, height };
  }
  const measures = {
    measure: (view: View, done: (...frame: number[]) => void) => done(...Object.values(frameOf(view)), 0, 0),
    measureInWindow: (view: View, done: (...frame: number[]) => void) => done(...Object.values(frameOf(view))),
    measureLayout: (view: View, _relative: View, _failed: () => void, done: (...frame: number[]) => void) =>
      done(...Object.values(frameOf(view))),
    getBoundingClientRect: (view: View) => Object.values(frameOf(view)),
  };

  /** Once for each view, as soon as it is on the screen. */
  function tellSize(view: View): void {
    const isSafeArea = view.name === "RNCSafeAreaProvider";
    if (measured.has(view.handle) || !(view.props.onLayout || isSafeArea)) return;
    measured.add(view.handle);
    const frame = frameOf(view);
    void engine.later(() => {
      if (!current.has(view.tag)) return;
      if (isSafeArea) fire(view, "topInsetsChange", { insets: SCREEN.insets, frame });
      else fire(view, "topLayout", { layout: frame });
    });
  }

  function show(next: View[]): void {
    roots = next;
    current.clear();
    const walk = (view: View) => {
      current.set(view.tag, view);
      if (view.name === "RCTModalHostView") modals.add(view.tag);
      tellSize(view);
      view.children.forEach(walk);
    };
    roots.forEach(walk);
    for (const tag of modals) if (!current.has(tag)) modals.delete(tag);
  }

  const changed = (view: View, props: object | null, keepsChildren: boolean): View => ({
    ...view,
    props: { ...view.props, ...props },
    children: keepsChildren ? [...view.children] : [],
  });

  const renderer = {
    ...measures,
    createNode: (tag: number, name: string, _root: number, props: object | null, handle: object): View => ({
      tag,
      name,
      props: { ...props },
      handle,
      children: [],
    }),
    cloneNode: (view: View) => changed(view, null, true),
    cloneNodeWithNewProps: (view: View, props: object) => changed(view, props, true),
    cloneNodeWithNewChildren: (view: View) => changed(view, null, false),
    cloneNodeWithNewChildrenAndProps: (view: View, props: object) => changed(view, props, false),
    createChildSet: (): View[] => [],
    appendChildToSet: (set: View[], view: View) => set.push(view),
    appendChild(parent: View, view: View) {
      // Android ends the app for this.
      if (view.name === "RCTRawText" && !TEXTS.test(parent.name))
        report("text", `"${view.props.text}" lies in ${parent.name}, outside a text`);
      parent.children.push(view);
    },
    completeRoot: (_root: number, set: View[]) => show(set),
    registerEventHandler(given: typeof handler) {
      handler = given;
    },
    findShadowNodeByTag_DEPRECATED: (tag: number) => current.get(tag),
    unstable_DefaultEventPriority: 0,
    unstable_DiscreteEventPriority: 1,
    unstable_ContinuousEventPriority: 2,
    unstable_IdleEventPriority: 3,
    unstable_getCurrentEventPriority: () => 0,
  };

  /** What a person sees: the sheet that opened last, else the top screen of each stack and the tab in front. */
  function shown(): View[] {
    const seen: View[] = [];
    const look = (view: View): void => {
      if (view.props.display === "none" || view.props.activityState === 0) return;
      seen.push(view);
      (view.name === "RNSScreenStack" ? view.children.slice(-1) : view.children).forEach(look);
    };
    const top = [...modals].at(-1);
    (top === undefined ? roots : [current.get(top)!]).forEach(look);
    return seen;
  }

  return { renderer, measures, shown, fire, has: (view: View) => current.has(view.tag) };
}
