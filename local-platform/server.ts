import { existsSync } from "node:fs";
import { createServer } from "node:net";
import { resolve } from "node:path";
import cors from "@fastify/cors";
import etag from "@fastify/etag";
import multipart from "@fastify/multipart";
import web from "@fastify/static";
import Fastify, { type FastifyInstance } from "fastify";
import { ERP_MAX_UPLOAD_MB } from "../src/contract/fields";
import { accountRoutes } from "./account";
import { chatterRoutes } from "./chatter";
import { confirmationRoutes } from "./confirmations";
import { consoleRoutes } from "./console";
import { controls, watch } from "./control";
import type { Domain } from "./domain";
import { DOMAINS } from "./domains";
import { accueilRoutes } from "./domains/accueil";
import { fileRoutes } from "./files";
import { incidentRoutes } from "./incidents";
import { lookupRoutes } from "./lookups";
import { miroviaActs, miroviaRoutes } from "./mirovia";
import { servePushes } from "./notifications";
import { offlineRoutes } from "./offline";
import { ownerRoutes } from "./owners";
import { browserPages } from "./pages";
import { type Employee, spaceOf } from "./people";
import { preloadRoutes } from "./preload";
import { forgetSignIns, signInProvider } from "./provider";
import { reportRoutes } from "./reports";
import { answerFailure, mount } from "./road";
import { endSessionsOf } from "./sessions";
import { spaceRoutes } from "./space";
import { startRoutes } from "./starts";
import { atomically } from "./store";
import { makeWorld } from "./world";

/** One platform a process: its state lies in its modules. Port 0: any that is free. */
export async function startPlatform(wantedPort: number, domains: Domain[] = DOMAINS) {
  const port = wantedPort || (await freePort());
  // One request a connection: on one used before, a browser sends again by itself what broke off, and no test would see the loss.
  const app = Fastify({ bodyLimit: 20e6, maxRequestsPerSocket: 1, forceCloseConnections: true });
  app.setErrorHandler(answerFailure);
  watch(app);
  const methods = ["GET", "POST", "PUT", "PATCH", "DELETE"];
  await app.register(cors, { origin: true, methods, exposedHeaders: ["etag", "date"] });
  await app.register(etag);
  await app.register(multipart, { limits: { fileSize: ERP_MAX_UPLOAD_MB * 1024 * 1024 } });

  mount(app, [
    ...accountRoutes,
    ...fileRoutes,
    ...ownerRoutes,
    ...incidentRoutes,
    ...startRoutes(domains),
    ...miroviaRoutes,
    ...confirmationRoutes,
    ...consoleRoutes,
    ...spaceRoutes,
    ...lookupRoutes(domains),
    ...preloadRoutes(domains),
    ...offlineRoutes(domains),
    ...reportRoutes(domains),
    ...chatterRoutes(domains),
    ...accueilRoutes(domains),
  ]);
  for (const domain of domains) mount(app, routesOf(domain, domains));
  controls(app, actsOf(domains), () => makeWorld(domains));
  servePushes(app);
  const origin = `http://localhost:${port}`;
  await signInProvider(app, origin);
  browserPages(app);
  await serveApp(app);
  await app.listen({ port });
  return { origin, close: () => app.close() };
}

function routesOf({ app, records = [], routes = [] }: Domain, domains: Domain[]) {
  const links = domains.flatMap((domain) => domain.links ?? []);
  const ofRecords = records.flatMap((kind) => kind.routes(links.filter(({ from }) => from === kind.path)));
  return [...ofRecords, ...routes].map((route) => ({ app, ...route }));
}

type Edit = { space: string; path: string; id: number; changes: object };
type NewRights = { space: string; login: string; rights: Employee["rights"] };
/** What somebody else does meanwhile. */
function actsOf(domains: Domain[]): Record<string, (body: never) => unknown> {
  const kinds = domains.flatMap(({ records = [] }) => records);
  const ofDomains = domains.flatMap(({ acts = {} }) => Object.entries(acts));
  return {
    ...Object.fromEntries(
      ofDomains.map(([what, act]) => [
        what,
        (body: { space: string }) => atomically(() => act(body as never, spaceOf(body.space))),
      ]),
    ),
    ...miroviaActs,
    edit({ space, path, id, changes }: Edit) {
      const rows = kinds.find((kind) => kind.path === path)!.table(spaceOf(space));
      return rows.change(rows.get(id), changes as never);
    },
    "set-rights"({ space, login, rights }: NewRights) {
      const employee = spaceOf(space).employees.find((one) => one.login === login)!;
      employee.rights = { ...employee.rights, ...rights };
    },
    "end-session"({ person }: { person: string }) {
      endSessionsOf(person);
      forgetSignIns(person);
    },
  };
}

/** The app's browser build, if there is one. Its own router knows every other address. */
async function serveApp(app: FastifyInstance) {
  const root = resolve(process.env.APP_DIST ?? "dist");
  const isBuilt = existsSync(root);
  if (isBuilt) await app.register(web, { root, wildcard: false });
  app.setNotFoundHandler((request, reply) =>
    isBuilt && !/^\/(api|oidc|control)\//.test(request.url)
      ? reply.sendFile("index.html")
      : reply.code(404).send({ code: "not_found", message: `${request.method} ${request.url}` }),
  );
}

const freePort = () =>
  new Promise<number>((found) => {
    const probe = createServer().listen(0, () => {
      const { port } = probe.address() as { port: number };
      probe.close(() => found(port));
    });
  });
