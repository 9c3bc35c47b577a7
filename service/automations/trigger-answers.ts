import type { AutomationTrigger, EventTrigger } from "@/api/types";
import type { ServiceContext } from "../context";
import { lastingToken } from "../files/signatures";
import type { AutomationRecord } from "../records/automations";
import { eventTypes, INBOUND_MAIL, iconOf, WEBHOOK } from "./event-types";
import { mailAddressOf } from "./mail-address";

/**
 * A trigger as people see it. Whoever knows the address of a webhook starts runs as the automation's creator, so that
 * only those learn it who may change the automation.
 */
export function triggerAnswer(
  service: ServiceContext,
  automation: AutomationRecord,
  trigger: AutomationTrigger,
  isEditor: boolean,
): AutomationTrigger {
  if (trigger.type === "rrule") return trigger;
  const { event_type } = trigger;
  const definition = eventTypes.find(({ type }) => type === event_type);
  return {
    ...trigger,
    event_system_label: definition?.system.label ?? null,
    event_type_label: definition?.label ?? null,
    event_system_icon_url: iconOf(service, trigger.event_system_key ?? ""),
    event_type_icon_url: null,
    data: addressOf(service, automation, trigger, isEditor),
  };
}

function addressOf(
  service: ServiceContext,
  { canvas_id }: AutomationRecord,
  { id, event_type }: EventTrigger,
  isEditor: boolean,
): EventTrigger["data"] {
  if (event_type === INBOUND_MAIL) return { email_address: mailAddressOf(canvas_id) };
  if (event_type !== WEBHOOK || !isEditor) return null;
  return { url: `${service.address}/webhooks/${lastingToken(service.store, "webhook", id)}` };
}
