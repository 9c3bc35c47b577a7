/*
 * Turns what arrives from outside, be it channel messages, mail or events of connected systems,
 * into runs of the automations that wait for it. Each receiver searches the enabled automations,
 * puts together a payload and hands it on to be started. A channel message starts every automation
 * that matches, in the sender's name, while mail and events start the first match by itself.
 */
import type { BlueprintChannel, EventTrigger } from "@/api/types";
import type { ServiceContext } from "../context";
import { joinFromOutside } from "../identity/join-from-outside";
import type { AutomationRunRecord } from "../records/automation-runs";
import { type AutomationRecord, automations } from "../records/automations";
import { canvases } from "../records/canvases";
import type { ChannelRecord } from "../records/channels";
import type { Person } from "../records/people";
import { INBOUND_MAIL } from "./event-types";
import { tellNotStarted } from "./failed-runs";
import { mailAddressOf } from "./mail-address";
import { startByItself } from "./start-by-itself";
import { startRun } from "./start-run";

/** How people call the assistant in other tools. */
const MENTION = /(^|[^\w@])@korvel\b/i;

/** Somebody wrote in a channel of an outside tool. The runs that this starts are theirs. */
export function receiveChannelMessage(
  service: ServiceContext,
  { channel, sender, text }: { channel: ChannelRecord; sender: Person; text: string },
): AutomationRunRecord[] {
  // The runs would belong to the sender, so somebody from another organization starts none.
  if (sender.organization_id !== channel.organization_id) return [];
  const listening = automations(service.store)
    .list()
    .filter(
      (automation) =>
        automation.enabled &&
        isAtHome(service, automation, channel.organization_id) &&
        automation.channels?.some(
          (trigger) =>
            trigger.type === channel.type && trigger.origin_id === channel.id && answers(trigger, text),
        ),
    );
  const payload = `${sender.email ?? "Somebody"} in ${channel.name}: ${text}`;
  // An automation that can't start adds an empty list, which `flatMap` drops, so the result has
  // only runs that began.
  return listening.flatMap((automation) => {
    try {
      return startRun(service, automation, sender, { kind: "channel_message", payload, isPersonal: true });
    } catch (error) {
      // The others answer all the same.
      tellNotStarted(service, automation, error);
      return [];
    }
  });
}

function answers({ require_mention, custom_trigger_word: phrase }: BlueprintChannel, text: string): boolean {
  if (require_mention) return MENTION.test(text);
  // Without a phrase every message counts. Otherwise it may stand anywhere in the text, in
  // capitals or not.
  return !phrase || text.toLowerCase().includes(phrase.toLowerCase());
}

/** A channel's id says nothing of whose it is. */
function isAtHome(
  { store }: ServiceContext,
  { canvas_id }: AutomationRecord,
  organizationId: string,
): boolean {
  // An automation whose canvas is gone belongs nowhere and hears nothing.
  return canvases(store).get(canvas_id)?.organization_id === organizationId;
}

/**
 * `to` and `from` have to be bare addresses, since they are compared whole and a name before the
 * address would keep them from matching.
 */
interface Mail {
  readonly to: string;
  readonly from: string;
  readonly subject: string;
  readonly text: string;
}

/** Mail reached one of Korvel's addresses. Nobody answers where no automation waits for it. */
export function receiveMail(service: ServiceContext, mail: Mail): AutomationRunRecord | undefined {
  const to = mail.to.trim().toLowerCase();
  const automation = automations(service.store)
    .list()
    .find(
      ({ canvas_id, enabled, triggers = [] }) =>
        enabled &&
        mailAddressOf(canvas_id).toLowerCase() === to &&
        triggers.some((trigger) => trigger.type === "event" && takesMail(trigger, mail.from)),
    );
  if (!automation) return undefined;
  const organizationId = canvases(service.store).get(automation.canvas_id)?.organization_id;
  // Comes after the search, so mail that no automation takes has no effect on who belongs to the
  // organization.
  if (organizationId) joinFromOutside(service, organizationId, mail.from, "email");
  const payload = `From: ${mail.from}\nSubject: ${mail.subject}\n\n${mail.text}`;
  return startByItself(service, automation, { kind: "email", payload });
}

function takesMail({ event_type, filters }: EventTrigger, from: string): boolean {
  if (event_type !== INBOUND_MAIL) return false;
  // The filter may hold one sender or a list, each as text or as an object with an `id`. Wrapping
  // and flattening makes a list of either.
  const senders = [filters?.senders ?? []]
    .flat()
    .map((sender) => (typeof sender === "string" ? sender : sender.id));
  // No senders in the filter means that mail from everybody counts.
  return (
    senders.length === 0 ||
    senders.some((sender) => sender.trim().toLowerCase() === from.trim().toLowerCase())
  );
}

/** Something happened in a connected system that an automation waits for. */
export function receiveEvent(service: ServiceContext, triggerId: string): AutomationRunRecord | undefined {
  for (const automation of automations(service.store).list()) {
    const trigger = automation.triggers?.find(({ id }) => id === triggerId);
    if (trigger?.type !== "event" || !automation.enabled) continue;
    // The caller passes only the trigger's id, so the payload says what was waited for, not what
    // happened.
    const payload = JSON.stringify(trigger.filters ?? {});
    // "github.issue_opened" becomes the kind "github_issue_opened". Only the first dot is
    // replaced.
    return startByItself(service, automation, { kind: trigger.event_type.replace(".", "_"), payload });
  }
  return undefined;
}
