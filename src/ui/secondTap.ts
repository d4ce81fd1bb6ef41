import { DeviceEventEmitter, type GestureResponderEvent, Platform } from "react-native";
import { steadyNow } from "@/core/steadyNow";

export const SECOND_TAP = 500; // milliseconds
const FINGER = 32; // points; whoever taps further away means what lies there: a button's neighbour is 44 away
const HEARD = Platform.OS === "web" ? 300 : 0; // milliseconds: a browser tells of the press only after the finger's lifting

type Touch = { x: number; y: number; at: number; isOver?: true };
let touch: Touch | undefined; // the last one. A screen reader or a mouse has none: what they press always acts
let touchedAt = Number.NEGATIVE_INFINITY;
export const sinceTouch = (): number => steadyNow() - touchedAt;

/** For the view around all screens and sheets, which hears of each touch before any button does. */
export const touchNotes = {
  onTouchStart({ nativeEvent, timeStamp }: GestureResponderEvent): void {
    const { pageX, pageY } = nativeEvent.changedTouches[0]!;
    touchedAt = steadyNow();
    touch = { x: pageX, y: pageY, at: nativeEvent.timestamp ?? timeStamp }; // a browser has only the latter
  },
  onTouchEnd(): void {
    const lifted = touch;
    setTimeout(() => {
      if (lifted) lifted.isOver = true;
    }, HEARD);
  },
};

/** A step back changes what lies there, and whoever taps next means it. */
export function forgetTouch(): void {
  touch = undefined;
}
DeviceEventEmitter.addListener("hardwareBackPress", forgetTouch); // BackHandler tells only the screen in front

/** Tells the second tap of a double tap, meant for what lay there before. `reach`: how far around the finger all changes. */
export function watchPlace(reach: number) {
  let changedAt = Number.NEGATIVE_INFINITY;
  let first: Touch | undefined; // the last touch before

  function isSecondTap(): boolean {
    if (!touch || !first || touch === first || touch.isOver) return false; // what opens by itself, with an answer, is no tap
    if (Math.hypot(touch.x - first.x, touch.y - first.y) >= reach) return false;
    // An answer may have changed it long after the first tap; and a slow phone may hear of the second one late.
    return steadyNow() - changedAt < SECOND_TAP || touch.at - first.at < SECOND_TAP;
  }
  function changed(): void {
    if (touch === first && steadyNow() - changedAt < SECOND_TAP / 2) return; // still the same change: a sheet slides away
    if (!isSecondTap()) first = touch; // else the second tap has begun already
    changedAt = steadyNow();
  }
  return { changed, isSecondTap };
}

const finger = watchPlace(FINGER);
/** Something else lies under the finger from now on: another screen, the next step, a button in the place of the one pressed. */
export const placeChanged = finger.changed;
export const { isSecondTap } = finger;

/** The same handler of a press, deaf to a second tap. For what acts at once. */
export const onFirstTap = <Press extends ((...args: never[]) => unknown) | undefined>(press: Press): Press =>
  press && (((...args) => isSecondTap() || press(...args)) as Press);
