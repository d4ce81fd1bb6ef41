/** The address under which a photo on this phone can be drawn. */
export const useLocalPhoto = (uri?: string): string | undefined => uri;
