import { existsSync } from "node:fs";
import { resolve } from "node:path";
import cors from "@fastify/cors";
import etag from "@fastify/etag";
import multipart from "@fastify/multipart";
import web from "@fastify/static";
import Fastify from "fastify";
import { accountRoutes } from "./account";
import { controls, watch } from "./control";
import type { Domain } from "./domain";
import { DOMAINS } from "./domains";
import { fileRoutes } from "./files";
import { framework } from "./framework";
import { endSessions, spaceOf } from "./people";
import { shown } from "./records";
import { answerFailure, mount } from "./road";
import { forgetSignIns, signInProvider } from "./signin";
import { atomically } from "./store";
import { makeWorld } from "./world";

export async function startPlatform(port: number, named: Record<string, Domain> = DOMAINS) {
  const domains = Object.values(named);
  // One request a connection: on one used before, a browser sends again by itself what broke off, and no test would see the loss.
  const app = Fastify({ bodyLimit: 20e6, maxRequestsPerSocket: 1, forceCloseConnections: true });
  app.setErrorHandler(answerFailure);
  watch(app);
  await app.register(cors, {
    origin: true,
    methods: ["GET", "POST", "PUT", "PATCH", "DELETE"],
    exposedHeaders: ["etag", "date"],
  });
  await app.register(etag);
  await app.register(multipart, { limits: { fileSize: 10e6 } });

  const kinds = domains.flatMap(({ records = [] }) => records);
  shown.links = domains.flatMap((domain) => domain.links ?? []);
  mount(app, [
    ...accountRoutes,
    ...fileRoutes,
    ...framework(domains),
    ...kinds.flatMap(({ routes }) => routes),
    ...domains.flatMap(({ routes = [] }) => routes),
  ]);

  type Act = { space: string; path: string; id: number; changes: object };
  const ofDomains = domains
    .flatMap(({ acts = {} }) => Object.entries(acts))
    .map(([what, act]) => [what, (body: Act) => atomically(() => act(body as never, spaceOf(body.space)))]);
  controls(
    app,
    {
      ...Object.fromEntries(ofDomains),
      edit({ space, path, id, changes }: Act) {
        const rows = kinds.find((kind) => kind.path === path)!.table(spaceOf(space));
        return rows.change(rows.get(id), changes);
      },
      "end-session"({ person }: { person: string }) {
        endSessions(person);
        forgetSignIns(person);
      },
    },
    () => {
      forgetSignIns();
      makeWorld(named);
    },
  );
  await signInProvider(app, `http://localhost:${port}`);
  const root = resolve(process.env.APP_DIST ?? "dist"); // where the app's browser build lies; its own router knows every other path
  if (existsSync(root)) {
    await app.register(web, { root, wildcard: false });
    app.setNotFoundHandler((request, reply) =>
      /^\/(api|oidc|control)\//.test(request.url)
        ? reply.code(404).send({ code: "not_found", message: request.url })
        : reply.sendFile("index.html"),
    );
  }
  await app.listen({ port });
  return app;
}
