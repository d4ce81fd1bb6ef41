import { useEffect, useRef, useState } from "react";
import { useTranslations } from "use-intl";
import { MAX_ATTACHMENTS, MAX_UPLOAD_MB, type StoredFile } from "@/contract/incidents";
import { upload } from "@/core/api";
import { pickScreenshots, type Screenshot } from "@/core/device/pickScreenshots";
import { useErrorText } from "@/core/errorText";

/** A file that the platform has; `preview`: the phone's own copy of it. */
export type Attachment = StoredFile & { preview?: string };

const TYPES = ["image/png", "image/jpeg", "image/webp"];
const MEGABYTE = 1024 * 1024;

const nameOf = ({ name, type }: Screenshot) =>
  name ?? `capture-${Date.now()}.${type.slice("image/".length).replace("jpeg", "jpg")}`;

export type Uploads = ReturnType<typeof useUploads>;

/** Picks pictures and sends them one after the other; the list grows with each that has arrived. */
export function useUploads(value: Attachment[], onChange: (files: Attachment[]) => void) {
  const t = useTranslations("mobile.incidents");
  const errorText = useErrorText();
  const [sending, setSending] = useState<string[]>([]); // the phone's addresses
  const [isPicking, setPicking] = useState(false); // until the phone has read what was chosen
  const [error, setError] = useState<string>();
  const latest = useRef(value); // one may be taken away while others are still on their way
  useEffect(() => {
    latest.current = value;
  }, [value]);
  const change = (files: Attachment[]) => {
    latest.current = files;
    onChange(files);
  };
  const room = MAX_ATTACHMENTS - value.length - sending.length;

  const problemOf = ({ type, size = 0 }: Screenshot) => {
    if (!TYPES.includes(type)) return t("badType");
    return size > MAX_UPLOAD_MB * MEGABYTE ? t("tooLarge", { max: String(MAX_UPLOAD_MB) }) : undefined;
  };
  const send = async (fit: Screenshot[]) => {
    setSending((now) => [...now, ...fit.map(({ uri }) => uri)]);
    for (const picture of fit) {
      const { uri, type } = picture;
      try {
        const stored = await upload<StoredFile>({ uri, type, name: nameOf(picture) });
        change([...latest.current, { ...stored, preview: uri }]);
      } catch (failure) {
        setError(errorText(failure));
      }
      setSending((now) => now.filter((one) => one !== uri));
    }
  };
  const add = async () => {
    setError(undefined);
    setPicking(true);
    const picked = await pickScreenshots(room).catch(() => setError(t("pickFailed")));
    setPicking(false);
    const problems = (picked ?? []).map(problemOf).filter(Boolean);
    if (problems.length) setError(problems.at(-1));
    await send((picked ?? []).filter((one) => !problemOf(one)));
  };
  return {
    files: value,
    add,
    remove: (id: string) => change(latest.current.filter((file) => file.id !== id)),
    sending,
    isBusy: isPicking || sending.length > 0,
    room,
    error,
  };
}
