// Documents as PDF, as the ERP prints them.
import type { Domain } from "./domain";
import { pdf } from "./pdf";
import { notFound } from "./refusals";
import { FileAnswer, get, type Route } from "./routes";

export function reportRoutes(domains: Domain[]): Route[] {
  const reports: NonNullable<Domain["reports"]> = Object.assign({}, ...domains.map((domain) => domain.reports));
  return [
    get("reports/:report/:id", null, (_, { params, space }) => {
      const linesOf = reports[params.report ?? ""] ?? notFound();
      return new FileAnswer(pdf(...linesOf(Number(params.id), space)), "application/pdf");
    }),
  ];
}
