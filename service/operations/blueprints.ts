/*
 * Edits an existing automation and starts runs of it. Both handlers resolve the canvas first,
 * which settles access, and then the automation that belongs to it. An edit settles who it may run
 * as before the transaction, in which the policy and the record are stored one after the other.
 * The lists sent are turned into stored form by storedTrigger and storedChannel, which compare
 * them with the automation as it was read at the start.
 */
import type {
  AutomationTrigger,
  AutomationTriggerWrite,
  BlueprintChannel,
  BlueprintChannelWrite,
  BlueprintUpdate,
} from "@/api/types";
import { createId } from "@/shared/identifiers";
import { startRun } from "../automations/start-run";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { blueprintAnswer } from "../records/automation-answers";
import { type AutomationRecord, automationOf, automations } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { type Person, people } from "../records/people";
import { pick } from "../records/pick";
import { storedPolicy, storePolicy } from "../records/restrictions";
import { canvasFor } from "../rights/canvases-and-folders";
import { isMember } from "../rights/levels";
import type { Store } from "../store/store";
import { operations } from "./operations";

export const blueprints = operations({
  updateBlueprint({ user, path, body, store, service }) {
    const canvas = canvasFor(store, user, path.blueprint_id, "editor");
    const automation = automationFor(store, canvas);
    if (body.run_as_user_id !== undefined) checkRunAs(store, user, canvas, body.run_as_user_id);
    const changed = store.transaction(() => {
      storePolicy(store, automation.id, policyAfter(store, automation, canvas, body));
      // A list that is sent replaces the stored one whole: with triggers A and B stored, sending
      // only A drops B, and sending an empty list drops both. A list that is left out isn't
      // touched.
      return automations(store).patch(automation.id, {
        ...pick(body, "enabled", "default_model", "run_as_user_id"),
        ...(body.triggers && { triggers: body.triggers.map((sent) => storedTrigger(automation, sent)) }),
        ...(body.channels && { channels: body.channels.map((sent) => storedChannel(automation, sent)) }),
      });
    });
    return { data: blueprintAnswer(service, changed ?? automation) };
  },

  createBlueprintRun({ user, body, store, service }) {
    const canvas = canvasFor(store, user, body.blueprint_id, "viewer");
    // Viewing the canvas is the lower bar; starting a run takes membership as well.
    if (!isMember(store, user, canvas)) throw forbidden("This automation isn't shared with you");
    const automation = automationFor(store, canvas);
    // A run of a disabled automation needs override_disabled in the body, or it ends in a 409.
    if (!automation.enabled && !body.override_disabled) {
      throw new ServiceError(409, "This automation is turned off");
    }
    const { id, canvas_id, created_at } = startRun(service, automation, user);
    return { data: { id, canvas_id, created_at } };
  },
});

function automationFor(store: Store, canvas: CanvasRecord): AutomationRecord {
  const automation = automationOf(store, canvas.id);
  if (!automation) throw notFound("Automation");
  return automation;
}

/** Nobody has an automation work as a colleague: only as its creator, who alone decides that, or as a bot. */
function checkRunAs(store: Store, user: Person, canvas: CanvasRecord, id: string | null): void {
  // Checked whenever the field is present, so an editor who sends back the present value unchanged
  // is refused too.
  if (user.id !== canvas.creator_id) {
    throw forbidden("Only the creator can change who this automation runs as");
  }
  const person = id ? people(store).get(id) : undefined;
  const isBot = person?.type === "bot" && person.organization_id === canvas.organization_id;
  // Null clears the choice and passes. Otherwise the id must be the creator's own, who is the user
  // by now, or that of a bot in the canvas's organisation.
  if (id && id !== user.id && !isBot) throw new ServiceError(422, "Automations can't run as this person");
}

/** With its creator's rights an automation may do only what it is expressly allowed to. */
function policyAfter(
  store: Store,
  automation: AutomationRecord,
  canvas: CanvasRecord,
  { policy, run_as_user_id }: BlueprintUpdate,
): BlueprintUpdate["policy"] {
  // A policy that is sent goes through as it is. The default below is built only when this same
  // edit names the creator in run_as_user_id and brings no policy.
  if (policy || run_as_user_id !== canvas.creator_id) return policy;
  // The overrides already stored are carried over, so that only the default access changes.
  const { system_overrides } = storedPolicy(store, automation.id) ?? { system_overrides: [] };
  return { version: 1, default_access: "no_access", system_overrides };
}

/** What is sent without an id is new. The address of a webhook or a mailbox stays, whatever an edit sends. */
function storedTrigger({ triggers = [] }: AutomationRecord, sent: AutomationTriggerWrite): AutomationTrigger {
  // Both id and type must match: a schedule sent under the id of an event trigger counts as new
  // and gets an id of its own.
  const known = triggers.find(({ id, type }) => id === sent.id && type === sent.type);
  const id = known?.id ?? createId("trigger");
  if (sent.type === "rrule") {
    const { type, rrule_expression, timezone = null, start_at = null } = sent;
    // Schedules don't start runs yet.
    return { id, type, rrule_expression, timezone, start_at, next_run_at: null };
  }
  const { type, event_type, filters = null, data = null } = sent;
  // The part before the first dot: "a.b.c" gives "a", and a name without a dot gives itself.
  const event_system_key = event_type.split(".", 1)[0] ?? event_type;
  // Stored data wins over sent data as long as the event type is the same. With another type, or
  // nothing stored, what was sent is used.
  const kept = known?.type === "event" && known.event_type === event_type ? known.data : null;
  return { id, type, event_type, event_system_key, filters, data: kept ?? data };
}

/**
 * Only the id is carried over. The rest comes from what was sent, so leaving out require_mention
 * sets it to true even if false was stored.
 */
function storedChannel({ channels = [] }: AutomationRecord, sent: BlueprintChannelWrite): BlueprintChannel {
  const known = channels.find(({ id }) => id === sent.id);
  const {
    type,
    origin_id,
    origin_name,
    origin_url,
    require_mention = true,
    custom_trigger_word = null,
  } = sent;
  const id = known?.id ?? createId("channel");
  return { id, type, origin_id, origin_name, origin_url, require_mention, custom_trigger_word };
}
