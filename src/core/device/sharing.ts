import { isAvailableAsync, shareAsync } from "expo-sharing";

export type ShareOptions = { type: string; title?: string };

/** The phone's share sheet, from which a file is opened, printed or sent. */
export const sharing = {
  isAvailable: (): Promise<boolean> => isAvailableAsync(),
  open: (uri: string, { type, title }: ShareOptions): Promise<void> =>
    shareAsync(uri, {
      mimeType: type,
      dialogTitle: title,
      ...(type === "application/pdf" && { UTI: "com.adobe.pdf" }),
    }),
};
