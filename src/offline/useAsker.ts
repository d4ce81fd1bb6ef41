import { NavigationContext } from "expo-router/react-navigation";
import { use } from "react";
import { sessions } from "@/core/auth/auth";

export type Asked = {
  /** Another person, or nobody, is signed in by now: the answer enters no cache and shows no toast. */
  isOver(): boolean;
  /** The screen that asked is still the one shown: only then may the answer open or close a screen. */
  isInFront(): boolean;
  /** Does so at once, or when the person comes back to the screen that asked. Never once it is closed. */
  whenInFront(openOrClose: () => void): void;
};

/**
 * For an answer that may come late. Called as a write begins, it notes who asked:
 *
 *     const asked = asker();
 *     const answer = await send();
 *     if (asked.isOver()) return;
 *     toast.show(…);
 *     asked.whenInFront(() => router.back());
 */
export function useAsker(): () => Asked {
  const screen = use(NavigationContext); // what belongs to none always lies in front
  return () => {
    const session = sessions.current();
    const isOver = () => sessions.current() !== session;
    const isInFront = () => !isOver() && (screen?.isFocused() ?? true);
    return {
      isOver,
      isInFront,
      whenInFront(openOrClose) {
        if (isInFront()) return openOrClose();
        const stop = screen?.addListener("focus", () => {
          stop?.();
          if (!isOver()) openOrClose();
        });
      },
    };
  };
}
