/** The phone's build holds the faces: nothing to load. */
export function loadFonts(): void {}
