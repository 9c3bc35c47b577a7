/*
 * Takes posts from other programs and starts the automation whose webhook trigger the token in the
 * path names. A request passes through the lookup, the size limit, the preparation of the canvas,
 * a second lookup and the run count before a run starts. Every refusal on the way is thrown and
 * becomes an answer in the one catch.
 */
import { Hono } from "hono";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { readLastingToken } from "../files/signatures";
import { errorResponse } from "../gateway/api";
import { readWithin } from "../gateway/read-within";
import { type AutomationRecord, automations } from "../records/automations";
import { WEBHOOK } from "./event-types";
import { createRunRate } from "./run-rate";
import { startByItself } from "./start-by-itself";

const MAX_BODY_BYTES = 1024 * 1024;

/** Where other programs start automations. Whoever knows an address may use it: they have no account here. */
export function webhookRoutes(service: ServiceContext): Hono {
  const routes = new Hono();
  // Made once for these routes, so that all requests are counted together.
  const countRun = createRunRate(service.clock);
  routes.post("/:token", async ({ req }) => {
    const requestId = createId("req");
    try {
      // Comes before the body is read: an unknown token is refused without taking in up to 1 MB.
      const { canvas_id } = automationAt(service, req.param("token"));
      const payload = await readWithin(req.raw, MAX_BODY_BYTES);
      if (payload === undefined) throw new ServiceError(413, "A webhook takes at most 1 MB");
      await service.prepareCanvas(canvas_id);
      // Anew: it may have been changed while the rest came in.
      const automation = automationAt(service, req.param("token"));
      if (!automation.enabled) throw new ServiceError(409, "This automation is turned off");
      // Counted only after the check above, so calls to an automation that is turned off don't use
      // up its runs.
      countRun(automation.id);
      const run = startByItself(service, automation, { kind: "webhook", payload: payload || null });
      // Strangers needn't know why. Its creator is told.
      if (!run) throw new ServiceError(422, "This automation can't run now");
      return Response.json({ data: { id: run.id } }, { status: 202, headers: { "x-request-id": requestId } });
    } catch (error) {
      // A ServiceError is an expected refusal and isn't logged. Anything else is, under the id
      // that errorResponse gets too.
      if (!(error instanceof ServiceError)) console.error(`A webhook failed (${requestId})`, error);
      return errorResponse(error, requestId);
    }
  });
  routes.notFound(() => errorResponse(notFound("Webhook"), createId("req")));
  return routes;
}

function automationAt(service: ServiceContext, token: string): AutomationRecord {
  const triggerId = readLastingToken(service, "webhook", token);
  const automation = automations(service.store)
    .list()
    .find(({ triggers = [] }) =>
      triggers.some(
        (trigger) => trigger.type === "event" && trigger.event_type === WEBHOOK && trigger.id === triggerId,
      ),
    );
  if (!automation) throw notFound("Webhook");
  return automation;
}
