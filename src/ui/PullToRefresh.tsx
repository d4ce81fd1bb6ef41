import { RefreshControl, type RefreshControlProps } from "react-native";
import { colors } from "./theme";

/** For a scroll view's `refreshControl`. The scroll view adds properties of its own to it. */
export const PullToRefresh = (props: RefreshControlProps) => <RefreshControl colors={[colors.primary]} {...props} />;
