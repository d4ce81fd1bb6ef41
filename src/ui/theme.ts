// The one look of the app. Components and screens take every colour from here.

export const colors = {
  background: "#EEF2F8",
  card: "#FFFFFF",
  foreground: "#0F1A2E",
  inkSoft: "#33405A",
  muted: "#E4EAF3",
  mutedForeground: "#4A5770",
  border: "#D3DCEB",
  input: "#B2C0D6",
  primary: "#13519D",
  primaryDark: "#0C3A75",
  primaryForeground: "#FFFFFF",
  secondary: "#DDE7F4",
  secondaryForeground: "#0F4588",
  primaryLight: "#A8C8F0",
  primaryPale: "#C9DAF2",
  crimson: "#A51A16",
  crimsonSoft: "#FBE9E8",
  crimsonInk: "#8F1612",
  success: "#1F7A4D",
  successSoft: "#E3F1E9",
  danger: "#B42318",
  dangerSoft: "#FBE9E7",
  infoSoft: "#DDE7F4",
  scrim: "rgba(15, 26, 46, 0.45)",
  tile: "#E3EBF6",
  slateLight: "#8A99B0",
  chart2: "#5B8BC9",
  pressedOnDark: "rgba(255, 255, 255, 0.12)",
  trackOnDark: "rgba(255, 255, 255, 0.22)",
  veil: "rgba(255, 255, 255, 0.7)",
} as const;

/** The weight lies in the face: there is no other way to set it. */
export const fonts = {
  display: "Unbounded_600SemiBold",
  body: "InstrumentSans_400Regular",
  bodyMedium: "InstrumentSans_500Medium",
  bodySemibold: "InstrumentSans_600SemiBold",
  mono: "JetBrainsMono_500Medium",
} as const;

export const radius = { sm: 6, md: 8, lg: 10, xl: 14, xxl: 18, sheet: 22, pill: 999 } as const;
export const spacing = { xxs: 2, xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32, xxxl: 48 } as const;

export const TOUCH = 44; // one compact control only
export const HIT = 48; // the least size of whatever a thumb must meet
export const GUTTER = 16;
export const iconSize = { sm: 16, md: 20, lg: 24 } as const;
export const ICON_STROKE = 2;

/** Milliseconds: `base` for what enters, `fast` for what leaves. */
export const motion = { press: 100, fast: 160, base: 220, slow: 260 } as const;

export const shadow = {
  float: "0px 10px 24px rgba(15, 26, 46, 0.18), 0px 2px 6px rgba(15, 26, 46, 0.10)",
  sheet: "0px -6px 28px rgba(15, 26, 46, 0.16)",
  slip: "0px 1px 0px rgba(15, 26, 46, 0.06), 0px 12px 28px rgba(15, 26, 46, 0.10)",
} as const;

export const tones = {
  neutral: { bg: colors.muted, fg: colors.inkSoft, dot: colors.mutedForeground },
  info: { bg: colors.secondary, fg: colors.primary, dot: colors.primary },
  success: { bg: colors.successSoft, fg: colors.success, dot: colors.success },
  attention: { bg: colors.crimsonSoft, fg: colors.crimsonInk, dot: colors.crimson },
  danger: { bg: colors.dangerSoft, fg: colors.danger, dot: colors.danger },
} as const;
export type Tone = keyof typeof tones;
