import { ERROR_CODES } from "@/contract/errors";
import { ERP_MAX_UPLOAD_MB } from "@/contract/fields";
import type { WriteFile } from "@/core/api";
import { ApiError } from "@/core/apiError";
import { pickDocument } from "@/core/device/documentPicker";

const PDF = "application/pdf";

/** A PDF that the space takes. What is too large is refused here, before it costs the person's data. */
export async function pickPdf(unnamed = "document.pdf"): Promise<WriteFile | null> {
  const picked = await pickDocument(PDF);
  if (!picked) return null;
  const { uri, name, type, size } = picked;
  if (size > ERP_MAX_UPLOAD_MB * 1024 * 1024) throw new ApiError(413, ERROR_CODES.fileTooLarge);
  return { uri, name: name || unnamed, type: type || PDF };
}
