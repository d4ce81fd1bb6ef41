import { NotFoundScreen } from "./NotFoundScreen";

/** Shown by the addresses whose screen is yet to come. */
export const NotBuiltScreen = () => <NotFoundScreen eyebrow={null} />;
