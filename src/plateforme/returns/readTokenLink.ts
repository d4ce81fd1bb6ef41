import { LIEN_APP_JETON_LECTURE } from "@/contract/takeover";

/** A link of the app itself that brings the answer of a read sign-in. */
export function estLienJetonLecture(link: string | null | undefined): boolean {
  const [, path = ""] = /^[a-z][a-z\d+.-]*:\/\/\/*([^?#]*)/i.exec(link?.trim() ?? "") ?? [];
  return path.replace(/\/+$/, "") === LIEN_APP_JETON_LECTURE;
}
