import type { UseQueryResult } from "@tanstack/react-query";
import type { StyleProp, ViewStyle } from "react-native";
import { NotYetSeenState } from "./EmptyState";
import { SkeletonList } from "./SkeletonList";

type PendingStateProps = {
  query: Pick<UseQueryResult, "fetchStatus">;
  rows?: number;
  avatar?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** While a read has brought nothing yet. */
export const PendingState = ({ query, style, ...list }: PendingStateProps) =>
  query.fetchStatus === "paused" ? <NotYetSeenState style={style} /> : <SkeletonList {...list} />;
