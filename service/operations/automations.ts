/*
 * Creates, edits, starts and describes automations, each of which is a record tied to a canvas
 * that holds its title and prompt. Both writing handlers first await the first run times of the
 * triggers, then check and store everything in one synchronous transaction. Handlers that work on
 * an existing canvas pass through canvasFor for access, and those that can't do without an
 * automation then through automationFor. The policy is stored apart from the record, under the
 * same id, so an edit has to keep the two in step.
 */
import type { BlueprintUpdate } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { takeChannels } from "../automations/channel-triggers";
import { checkClaims } from "../automations/claimed-channels";
import { mergeEdit } from "../automations/concurrent-edits";
import { eventTriggerSchema } from "../automations/event-types";
import { grantsAccess } from "../automations/run-restrictions";
import { startRun } from "../automations/start-run";
import { automationTemplates } from "../automations/templates";
import { findFirstRuns, takeTriggers } from "../automations/triggers";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { installedPolicy } from "../marketplace/installed-policy";
import { addCanvas } from "../records/add-canvas";
import { blueprintAnswer } from "../records/automation-answers";
import { type AutomationRecord, automationOf, automations } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { CREATOR, handOver } from "../records/creator-places";
import { effectivePolicy } from "../records/effective-restrictions";
import { keepsToItself } from "../records/keeps-to-itself";
import { type Person, people } from "../records/people";
import { pick } from "../records/pick";
import { followedVersion } from "../records/publications";
import { defaultAgentPolicyOf, policyAnswer, storedPolicy, storePolicy } from "../records/restrictions";
import { checkPolicyChange } from "../rights/automation-policy";
import { canvasFor } from "../rights/canvases-and-folders";
import { isMember } from "../rights/levels";
import type { Store } from "../store/store";
import { operations } from "./operations";

export const automationOperations = operations({
  listAutomationTemplates: ({ service }) => ({ data: automationTemplates(service) }),

  getEventTriggerSchema: ({ user, service }) => ({ data: eventTriggerSchema(service, user) }),

  async createBlueprint({ user, body, store, service }) {
    // Nothing is stored yet, hence the empty list of known triggers. The wait has to end before
    // the transaction, whose callback is synchronous and can't await.
    const firstRuns = await findFirstRuns([], body.triggers, service.clock.now());
    const automation = store.transaction(() => {
      const triggers = takeTriggers([], body.triggers, firstRuns);
      const channels = takeChannels([], body.channels ?? []);
      // Size and channel claims are checked ahead of addCanvas, so a refused definition never gets
      // as far as making a canvas.
      checkSize({ triggers, channels });
      checkClaims(service, user, user.organization_id, { enabled: body.enabled, channels });
      // A name of nothing but spaces is stored as null, and a missing prompt as empty content.
      const canvas = addCanvas(service, user, {
        canvas_type: "agent",
        title: body.name.trim() || null,
        content: body.prompt ?? "",
      });
      const { enabled } = body;
      // The id is made by hand because the policy is stored under it before the record itself is
      // put.
      const id = createId("blueprint");
      // Admins decide what new automations may do; from then on it is theirs.
      const policy = storedPolicy(store, defaultAgentPolicyOf(user.organization_id));
      storePolicy(store, id, policy && handOver(policy, CREATOR, user));
      return automations(store).put({ id, canvas_id: canvas.id, enabled, triggers, channels });
    });
    return { data: blueprintAnswer(service, user, automation) };
  },

  async updateBlueprint({ user, path, query, body, store, service }) {
    // The wait comes before the canvas and the automation are read for the edit, so that the edit
    // builds on them as they stand afterwards. An automation that isn't there counts as one
    // without triggers here and is left for automationFor to refuse.
    const known = automationOf(store, path.blueprint_id)?.triggers ?? [];
    const firstRuns = await findFirstRuns(known, body.triggers ?? [], service.clock.now());
    const canvas = canvasFor(store, user, path.blueprint_id, "editor");
    const automation = automationFor(store, canvas);
    // Only undefined counts as not sent, so even a null for either setting is refused on an
    // installed canvas.
    if (canvas.installed_from && (body.policy !== undefined || body.default_model !== undefined)) {
      throw forbidden("Update the source automation and publish again to change this setting.");
    }
    if (body.run_as_user_id !== undefined) checkRunAs(store, user, canvas, body.run_as_user_id);
    const { triggers = [], channels = [] } = automation;
    // "a,b" becomes ["a", "b"], and the same list serves the merging of triggers and of channels.
    // Left out, it stays undefined.
    const seen = query.known?.split(",");
    const changed = store.transaction(() => {
      const policy = policyAfter(store, automation, canvas, body);
      if (body.policy !== undefined) {
        // The policy from before is read from the store, so this must run ahead of storePolicy;
        // afterwards the new policy would be compared with itself.
        checkPolicyChange(user, canvas, automation, storedPolicy(store, automation.id), policy);
      }
      // Needed even when no policy is sent, since a change of run_as_user_id alone can alter what
      // policyAfter returns. The last argument is worked out before the call, so
      // keepsToItselfAfter still sees the former policy.
      storePolicy(store, automation.id, policy, keepsToItselfAfter(store, automation, canvas, body));
      // A list that is left out stays as it was. An empty list is truthy and so counts as sent.
      const next = automations(store).patch(automation.id, {
        ...pick(body, "enabled", "default_model", "run_as_user_id"),
        ...(body.triggers && {
          triggers: mergeEdit(triggers, body.triggers, seen, (sent) =>
            takeTriggers(triggers, sent, firstRuns),
          ),
        }),
        ...(body.channels && {
          channels: mergeEdit(channels, body.channels, seen, (sent) => takeChannels(channels, sent)),
        }),
      });
      // Measured on the merged record and the policy just stored, as the lists that result can
      // differ from those sent.
      if (next) checkSize({ ...next, policy: storedPolicy(store, next.id) });
      if (next) checkClaims(service, user, canvas.organization_id, next, automation);
      // Whoever alters the triggers or channels becomes changed_by; switching it on or choosing
      // another model leaves that field alone. The comparison needs the merged lists, which is why
      // it takes a second patch.
      const isStartedAlike = !next || startsOf(next) === startsOf(automation);
      return isStartedAlike ? next : automations(store).patch(automation.id, { changed_by: user.id });
    });
    return { data: blueprintAnswer(service, user, changed ?? automation) };
  },

  async createBlueprintRun({ user, body, store, service }) {
    // It follows the instructions as they read now, and asks who wrote them.
    await service.prepareCanvas(body.blueprint_id);
    const canvas = canvasFor(store, user, body.blueprint_id, "viewer");
    // Being able to view the canvas isn't enough to run its automation.
    if (!isMember(store, user, canvas)) throw forbidden("This automation isn't shared with you");
    const automation = automationFor(store, canvas);
    if (!automation.enabled && !body.override_disabled) {
      throw new ServiceError(409, "This automation is turned off");
    }
    const { id, canvas_id, created_at } = startRun(service, automation, user);
    return { data: { id, canvas_id, created_at } };
  },

  getCanvasEffectivePolicy({ user, path, query, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "viewer");
    if (!isMember(store, user, canvas)) throw forbidden("This canvas isn't shared with you");
    // No automation is no error here, unlike in the handlers that use automationFor: agent_policy
    // is then null.
    const automation = automationOf(store, canvas.id);
    const runAs = query.invoker === "run_as_user" ? automation?.run_as_user_id : undefined;
    // Falls back to the person asking when the query doesn't ask for run_as_user, when the
    // automation names nobody, or when people has no record of that id.
    const invoker = (runAs && people(store).get(runAs)) || user;
    return {
      data: {
        agent_policy: automation ? policyAnswer(service, canvas.organization_id, automation.id) : null,
        user_policy: effectivePolicy(store, invoker),
        // Only a listing that an admin approved opens to somebody what is closed to them.
        grants_user_access: grantsAccess(store, canvas, invoker),
      },
    };
  },
});

/** Each list of automations comes with all that starts them and all that they may do. */
const LONGEST_DEFINITION = 100_000;

/**
 * The length is that of the JSON text, with its keys and quotes, in UTF-16 units and not bytes:
 * 100,000 passes, 100,001 is a 422. Properties that are undefined add nothing.
 */
function checkSize(definition: object): void {
  if (JSON.stringify(definition).length <= LONGEST_DEFINITION) return;
  throw new ServiceError(422, "This automation has too many triggers, channels or restrictions");
}

function automationFor(store: Store, canvas: CanvasRecord): AutomationRecord {
  const automation = automationOf(store, canvas.id);
  if (!automation) throw notFound("Automation");
  return automation;
}

/** What starts it, as a text to compare. */
function startsOf({ triggers = [], channels = [] }: AutomationRecord): string {
  // Order counts: the same two triggers swapped give another text. A missing list reads the same
  // as an empty one.
  return JSON.stringify([triggers, channels]);
}

/** Nobody has an automation work as a colleague: only as its creator, who alone decides that, or as a bot. */
function checkRunAs(store: Store, user: Person, canvas: CanvasRecord, id: string | null): void {
  if (user.id !== canvas.creator_id) {
    throw forbidden("Only the creator can change who this automation runs as");
  }
  // From here on the user is known to be the creator, so an id equal to user.id means the creator.
  // Null needs no lookup and passes; an unknown id, a colleague or another organisation's bot ends
  // in the 422.
  const person = id ? people(store).get(id) : undefined;
  const isBot = person?.type === "bot" && person.organization_id === canvas.organization_id;
  if (id && id !== user.id && !isBot) throw new ServiceError(422, "Automations can't run as this person");
}

/** The default that its creator's rights bring with them is nobody's choice, and closes no canvases. */
function keepsToItselfAfter(
  store: Store,
  automation: AutomationRecord,
  { creator_id }: CanvasRecord,
  { policy, run_as_user_id = automation.run_as_user_id }: BlueprintUpdate,
): boolean {
  const chosen = run_as_user_id === creator_id ? undefined : policy?.default_access;
  // Sending the stored default again is no new choice. If no_access is sent for an automation that
  // runs as a bot and the stored default was another, the answer is true; sent once more, the
  // earlier answer from keepsToItself stands.
  const isNew = chosen !== undefined && chosen !== storedPolicy(store, automation.id)?.default_access;
  return isNew ? chosen === "no_access" : keepsToItself(store, automation.id);
}

/** With its creator's rights an automation may do only what it is expressly allowed to, whoever edits it. */
function policyAfter(
  store: Store,
  automation: AutomationRecord,
  canvas: CanvasRecord,
  { policy, run_as_user_id = automation.run_as_user_id }: BlueprintUpdate,
): BlueprintUpdate["policy"] {
  // While a published version is followed, its snapshot decides, and neither the policy sent nor
  // the stored one is looked at.
  const version = followedVersion(store, canvas);
  if (version) return installedPolicy(store, canvas, { run_as_user_id }, version.snapshot);
  const before = storedPolicy(store, automation.id);
  if (run_as_user_id !== canvas.creator_id) return policy === undefined ? before : policy;
  // Reached only when it runs as its creator. Whatever default was sent gives way to no_access,
  // and just the overrides survive: those sent, else those stored, else none. A null policy falls
  // through to the stored one.
  const { system_overrides } = policy ?? before ?? { system_overrides: [] };
  return { version: 1, default_access: "no_access", system_overrides };
}
