import { useStatus } from "@/erp/framework/record/useStatus";
import { SPACE_TONES } from "./tones";

/** How a space stands, for its pill. */
export const useSpaceStatus = () => useStatus("app.ui.shell.status", SPACE_TONES);
