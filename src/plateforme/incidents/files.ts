import { apiImage, useApiToken } from "@/erp/framework/files";

const pathOf = (id: string) => `/files/${id}`;

/** A stored picture, for an image view: it needs the session. */
export const useFileSource = (id: string) => apiImage(pathOf(id), useApiToken());
export { pathOf as filePath };
