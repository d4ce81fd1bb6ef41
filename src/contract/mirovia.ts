// How Mirovia names things that the platform names otherwise.

const FORMES_JURIDIQUES_MV: Record<string, string> = {
  etablissement: "ETS",
  sarl: "SARL",
  sarlu: "SARLU",
  sa: "SA",
  sau: "SAU",
  sas: "SAS",
  sasu: "SASU",
  snc: "SNC",
  scs: "SCS",
  gie: "GIE",
  cooperative: "COOP",
};
const CHEF_LIEU_PAR_PROVINCE: Record<string, string> = {
  kinshasa: "Kinshasa",
  "haut katanga": "Lubumbashi",
  katanga: "Lubumbashi",
  "nord kivu": "Goma",
  tshopo: "Kisangani",
  orientale: "Kisangani",
  "kasai oriental": "Mbuji-Mayi",
  "kasai central": "Kananga",
  "kasai occidental": "Kananga",
  "sud kivu": "Bukavu",
  lualaba: "Kolwezi",
  "kongo central": "Matadi",
  "bas congo": "Matadi",
};

const own = (table: Record<string, string>, key: string) => (Object.hasOwn(table, key) ? table[key] : undefined);

export const formeJuridiqueDeMv = (value: unknown): string | undefined =>
  typeof value === "string" ? own(FORMES_JURIDIQUES_MV, value.trim().toLowerCase()) : undefined;

/** "Province du Sud-Kivu" → "sud kivu" */
export const cleProvince = (name: string): string =>
  name
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLowerCase()
    .replace(/[-_'’\s]+/g, " ")
    .trim()
    .replace(/^(?:ville )?province (?:du |de la |de l |de )?(?=.)/, "");

export const villeDeProvince = (value: unknown): string | undefined =>
  typeof value === "string" ? own(CHEF_LIEU_PAR_PROVINCE, cleProvince(value)) : undefined;

/** Mirovia's page on which a person manages what an application may read. */
export const lienGererPartage = (base: string | null | undefined, id: string | null | undefined): string | null =>
  base && id && URL.canParse(base) ? `${new URL(base).origin}/app/applications/${encodeURIComponent(id)}` : null;
