import { Stack } from "expo-router";
import { type ComponentProps, Fragment, type ReactElement } from "react";
import { recordOf } from "@/core/links/addressParams";
import { AddressGuard } from "./AddressGuard";
import { BrokenScreen } from "./BrokenScreen";

type Layout = NonNullable<ComponentProps<typeof Stack>["screenLayout"]>;

/** Every stack of the app: no headers, screens come in from the right. */
export function PlainStack({ children }: { children?: ComponentProps<typeof Stack>["children"] }) {
  return (
    <Stack
      screenLayout={onePerRecord}
      screenOptions={{ headerShown: false, animation: "slide_from_right" }}
      unstable_screenErrorBoundary={BrokenScreen}
    >
      {children}
    </Stack>
  );
}

/**
 * The router recognises a screen by its route: from record 9 to record 10 it would keep the screen, and with it a form
 * filled in for record 9.
 */
const onePerRecord: Layout = ({ children, route }): ReactElement => (
  <AddressGuard route={route}>
    <Fragment key={recordOf(route)}>{children}</Fragment>
  </AddressGuard>
);
