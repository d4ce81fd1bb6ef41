import { z } from "zod";

// A company's legal data, as its owner confirmed them.

export const CHAMPS_ENTREPRISE = ["legalName", "legalForm", "rccm", "nif", "idNat", "city"] as const;
export type CompanyField = (typeof CHAMPS_ENTREPRISE)[number];

const text = (max: number) => z.string().trim().max(max).optional();
export const entrepriseConfirmeeSchema = z.strictObject({
  espace: z.guid().optional(), // the company at Mirovia
  legalName: z.string().trim().min(2).max(160).optional(),
  legalForm: text(60),
  rccm: text(60),
  nif: text(60),
  idNat: text(60),
  city: text(80),
});
export type CompanyLegal = z.output<typeof entrepriseConfirmeeSchema>;
