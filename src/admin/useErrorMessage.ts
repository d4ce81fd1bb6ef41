import { useTranslations } from "use-intl";
import { ApiError } from "@/core/apiError";
import { useErrorText } from "@/core/errorText";
import { errorCodeOf } from "@/plateforme/errors";
import { useCatalogNames } from "./useCatalogNames";

function codeOf(failure: unknown): string {
  if (!(failure instanceof ApiError)) return "generic";
  return failure.code === "validation_failed" ? errorCodeOf(failure) : failure.code;
}

const usersOf = (failure: unknown): string[] => {
  if (!(failure instanceof ApiError) || failure.code !== "app_in_use") return [];
  const { by } = (failure.details ?? {}) as { by?: unknown };
  return Array.isArray(by) ? by.map(String) : [];
};

/** The platform's text for a failure; for an app that is still in use, with what uses it. */
export function useErrorMessage(): (failure: unknown) => string {
  const errorText = useErrorText();
  const t = useTranslations("admin.space.manage");
  const { appName } = useCatalogNames();
  const nameOf = (user: string) =>
    user === "tools" ? t("inUseTools") : user === "core" ? t("inUseCore") : appName(user);
  return (failure) => {
    const users = usersOf(failure);
    return users.length ? t("inUse", { items: users.map(nameOf).join(", ") }) : errorText(codeOf(failure));
  };
}
