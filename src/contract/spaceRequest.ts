import { z } from "zod";
import { carteMvSchema } from "./card";
import { APP_SLUGS, SOLUTION_SLUGS } from "./catalogue";
import { entrepriseConfirmeeSchema } from "./legal";

// How an account holder asks for a space.

export const SECTORS = [
  "commerce",
  "btp",
  "agro",
  "mines",
  "transport",
  "sante",
  "education",
  "industrie",
  "services",
  "tic",
  "eau-energie",
  "finance",
  "tourisme",
  "environnement",
] as const;
export type Sector = (typeof SECTORS)[number];
export const isSector = (text: string): text is Sector => (SECTORS as readonly string[]).includes(text);
export const COMPANY_SIZES = ["1-5", "6-20", "21-50", "51+"] as const; // people
export const CITIES = [
  "Kinshasa",
  "Lubumbashi",
  "Goma",
  "Kisangani",
  "Mbuji-Mayi",
  "Kananga",
  "Bukavu",
  "Kolwezi",
  "Matadi",
  "Likasi",
];
export const RESERVED_SUBDOMAINS = [
  "www",
  "app",
  "api",
  "admin",
  "auth",
  "mail",
  "support",
  "status",
  "docs",
  "demo",
  "dev",
];

/** The first rule that fails gives the first issue. */
export const subdomainSchema = z
  .string()
  .trim()
  .toLowerCase()
  .min(3, "subdomain_too_short")
  .max(30, "subdomain_too_long")
  .regex(/^[a-z\d](?:[a-z\d-]*[a-z\d])?$/, "subdomain_format")
  .refine((name) => !name.includes("--"), "subdomain_format")
  .refine((name) => !RESERVED_SUBDOMAINS.includes(name), "subdomain_reserved");

export const companySchema = z.object({
  name: z.string().trim().min(2, "company_name_required").max(80, "company_name_too_long"),
  sector: z.enum(SECTORS, "sector_required"),
  size: z.enum(COMPANY_SIZES, "size_required"),
  city: z.string().trim().min(2, "city_required").max(60, "city_required"),
});

export const spaceRequestSchema = z.object({
  solution: z.enum(SOLUTION_SLUGS, "solution_required"),
  apps: z.array(z.enum(APP_SLUGS)).default([]), // beside those of the solution
  company: companySchema,
  legal: entrepriseConfirmeeSchema.optional(),
  confirmationId: z.guid().optional(), // of company data confirmed on the website
  subdomain: subdomainSchema,
  locale: z.enum(["fr", "en"]),
  currency: z.enum(["USD", "CDF"]),
  mvCard: carteMvSchema.optional(),
});
export type SpaceRequest = z.input<typeof spaceRequestSchema>;

const LEGAL_FORMS = /\b(sarl|sarlu|sa|sas|sprl|ets|asbl)\b/g;
/** "Boulangerie du Fleuve SARL" → "boulangerie-du-fleuve". It may break a rule, which then tells. */
export const suggestSubdomain = (company: string): string =>
  company
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLowerCase()
    .replace(LEGAL_FORMS, "")
    .replace(/[^a-z\d]+/g, "-")
    .replace(/^-+|-+$/g, "")
    .slice(0, 30)
    .replace(/-+$/, "");

type Legal = { mvCompanyId?: string | null; confirmedAt?: string | null; modified?: boolean } | null | undefined;
/** Where a space's company data came from. */
export function provenanceLegale(legal: Legal): "aucune" | "mv_confirmee" | "mv_corrigee" | "declaree" {
  if (!legal) return "aucune";
  if (!legal.mvCompanyId || !legal.confirmedAt) return "declaree";
  return legal.modified === true ? "mv_corrigee" : "mv_confirmee";
}
export const repriseDeMv = (legal: Legal): boolean => provenanceLegale(legal).startsWith("mv_");
