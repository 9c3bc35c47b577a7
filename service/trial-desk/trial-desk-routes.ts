import { Hono } from "hono";
import { z } from "zod";
import { DESKTOP_REGISTRATION_PATH } from "@/shared/local-service/desktop-registration";
import type { ServiceContext } from "../context";
import { isOwnOrigin } from "../gateway/origins";
import { endSession, sessions } from "../sessions/sessions";
import { registerDesktopClient } from "./desktop-clients";

const refusals = [401, 404, 418, 500, "not-json", "break"] as const;

const changesSchema = z.strictObject({
  outage: z.boolean().optional(),
  rules: z
    .array(
      z.strictObject({
        match: z.string().default(""),
        delay_ms: z.number().int().min(0).max(600_000).default(0),
        refusal: z
          .union(refusals.map((each) => z.literal(each)))
          .nullable()
          .default(null),
        times: z.number().int().min(1).nullable().default(null),
      }),
    )
    .optional(),
  flags: z.record(z.string(), z.boolean()).optional(),
  upload_bytes_per_second: z.number().int().min(1).nullable().optional(),
});

const registrationSchema = z.object({ pages_origin: z.string(), control_url: z.string().optional() });

export function trialDeskRoutes(service: ServiceContext): Hono {
  const routes = new Hono();

  // Programs on this machine send no origin. Pages do, and only the service's own may switch anything.
  routes.use(async ({ req }, next) => {
    const origin = req.header("origin");
    if (origin !== undefined && !isOwnOrigin(service, origin))
      return new Response("Not from here", { status: 403 });
    return next();
  });

  routes.get("/state", () => Response.json(service.trialDesk.read()));

  routes.patch("/state", async ({ req }) => {
    const changes = changesSchema.safeParse(await req.json().catch(() => null));
    if (!changes.success) return Response.json({ detail: z.prettifyError(changes.error) }, { status: 422 });
    return Response.json(service.trialDesk.change(changes.data));
  });

  routes.post("/sessions/:id/end", ({ req }) => {
    const session = sessions(service.store).get(req.param("id"));
    if (session) endSession(service.store, session);
    return new Response(null, { status: session ? 204 : 404 });
  });

  routes.post(DESKTOP_REGISTRATION_PATH.replace("/trial-desk", ""), async ({ req }) => {
    const registration = registrationSchema.safeParse(await req.json().catch(() => null));
    const isAccepted =
      req.header("origin") === undefined &&
      registration.success &&
      registerDesktopClient(service.store, registration.data, service.clock.now());
    return new Response(null, { status: isAccepted ? 204 : 422 });
  });

  return routes;
}
