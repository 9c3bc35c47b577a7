import { setTimeout as wait } from "node:timers/promises";
import type { ActionItem, ActionItemResult } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import type { Person } from "../records/people";
import { sentChanges } from "../records/sent-changes";

/** So long an outside system takes to answer. */
const ANSWER_MS = 600;

/** Notes what an outside system would have been sent, and answers where that can be seen. */
export async function sendChange(
  service: ServiceContext,
  person: Person,
  system: string,
  { id, action }: ActionItem,
): Promise<Pick<ActionItemResult, "url" | "label">> {
  await answerOf(service);
  const change = sentChanges(service.store).put({
    id: createId("sent"),
    organization_id: person.organization_id,
    system,
    action_item_id: id,
    action,
    sent_by: person.id,
    sent_at: new Date(service.clock.now()).toISOString(),
    taken_back_at: null,
  });
  return { url: `${service.address}/trial-desk/sent/${change.id}`, label: null };
}

/** Lets the outside system undo what it was sent for this change. */
export async function takeBackChange(service: ServiceContext, { id }: ActionItem): Promise<void> {
  await answerOf(service);
  const { store, clock } = service;
  const taken_back_at = new Date(clock.now()).toISOString();
  for (const change of sentChanges(store).list()) {
    if (change.action_item_id === id && !change.taken_back_at) {
      sentChanges(store).patch(change.id, { taken_back_at });
    }
  }
}

async function answerOf({ trialDesk }: ServiceContext): Promise<void> {
  await wait(ANSWER_MS / trialDesk.read().assistant_speed);
}
