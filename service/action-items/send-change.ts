/*
 * Plays the outside systems: a change counts as sent once it is kept as a record with an address
 * under the trial desk. Sending checks the action, waits as long as a system would take, and then
 * either refuses or stores the record and passes it on to the list of issues. Taking back finds
 * that record by the id of the action item, marks it and removes the outside thing that goes by
 * the record's id.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { ActionItem } from "@/api/types";
import { missingPart } from "@/shared/action-items/missing-part";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { checkConnected } from "../records/connected-systems";
import { outsideThings } from "../records/outside-things";
import type { Person } from "../records/people";
import { type SentChange, sentChangeOf, sentChanges } from "../records/sent-changes";
import { changeKinds, isChangeType, systemOf } from "./change-kinds";
import { listIssue, newIssueName } from "./new-issue";

/** So long an outside system takes to answer. */
const ANSWER_MS = 600;

/** Somebody writes in these documents there, and nobody else can meanwhile. */
const LOCKED = /\/locked(\/|$)/;

/** Sends a change to its outside system, which is a list that the trial desk shows. */
export async function sendChange(
  service: ServiceContext,
  person: Person,
  item: ActionItem,
): Promise<SentChange> {
  const { id, action } = item;
  const system = systemOf(item);
  const missing = missingPart(action);
  // What can be known here is checked before the wait, so an incomplete change or a system that
  // isn't connected fails at once.
  if (missing) throw new ServiceError(422, missing);
  const place = isChangeType(action.type) && changeKinds[action.type]?.place;
  if (place) checkConnected(service.store, person.organization_id, place);
  await answerOf(service);
  // The word has to fill a whole part of the path: "/notes/locked/1" is refused, "/notes/unlocked"
  // is not. Nothing has been stored yet at this point.
  if (typeof action.ref === "string" && LOCKED.test(action.ref)) throw refusal(system, action.ref);
  const { store, clock } = service;
  const { organization_id } = person;
  const sent = sentChanges(store).put({
    id: createId("sent"),
    organization_id,
    system,
    action_item_id: id,
    action,
    sent_by: person.id,
    sent_at: clock.iso(),
    taken_back_at: null,
    label: newIssueName(store, organization_id, action),
  });
  listIssue(store, sent, sentChangeAddress(service, sent));
  return sent;
}

/** Lets the outside system undo what it was sent for this change. */
export async function takeBackChange(service: ServiceContext, { id }: ActionItem): Promise<void> {
  await answerOf(service);
  const { store, clock } = service;
  const sent = sentChangeOf(store, id);
  if (!sent) return;
  // The record itself stays, with the time at which it was taken back.
  sentChanges(store).patch(sent.id, { taken_back_at: clock.iso() });
  outsideThings(store).remove(sent.id);
}

/** Where people see what was sent. */
export function sentChangeAddress({ address }: ServiceContext, { id }: SentChange): string {
  return `${address}/trial-desk/sent/${id}`;
}

async function answerOf({ trialDesk }: ServiceContext): Promise<void> {
  // The speed is read anew for each wait, so a change of it counts from the next one: 600 ms at
  // speed 1, 6 ms at 100.
  await wait(ANSWER_MS / trialDesk.read().assistant_speed);
}

function refusal(system: string, document: string): ServiceError {
  const answer = `PUT ${document}\nHTTP 423 Locked\n{"error": "locked", "until": null}`;
  // The caller gets a 502, because the refusal came from the system behind; the 423 is just quoted
  // in the text.
  return new ServiceError(
    502,
    `${system} refused the change: somebody has locked the document.\n\n${answer}`,
  );
}
