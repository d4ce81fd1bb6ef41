import { createContext, use } from "react";
import { spacing } from "./theme";

export const CREATE_FAB_SIZE = 56;
export const CREATE_FAB_OFFSET = spacing.lg;
/** What a scrolling body keeps free while the floating create button shows. */
export const CREATE_RESERVE = CREATE_FAB_OFFSET + CREATE_FAB_SIZE + CREATE_FAB_OFFSET;

/** The tab bar's height, 0 until it is measured. Null: the screen doesn't lie in the tabs. */
export const TabBarInsetContext = createContext<number | null>(null);
export const useTabBarInset = (): number | null => use(TabBarInsetContext);

/** 0, or CREATE_RESERVE while the create button shows. */
export const CreateReserveContext = createContext(0);
export const useCreateReserve = (): number => use(CreateReserveContext);
