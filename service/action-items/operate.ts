import type { ActionItem, ActionItemAction } from "@/api/types";
import { getActionItemCardDescriptor } from "@/client/action-items/cards/card-registry";
import { allowsUndo } from "@/client/action-items/cards/frame/card-descriptor";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { type ActionItemRecord, actionItems } from "../records/action-items";
import { fullName, type Person } from "../records/people";
import { openAgentChat, startAgent } from "./agent-work";
import { changeKinds, isChangeType } from "./change-kinds";
import { isBeingDecided, whileDeciding } from "./decisions";
import { saveItem } from "./save-item";
import { sendChange, sentChangeAddress, takeBackChange } from "./send-change";

/** What one person does to a proposed change. */
export interface Operation {
  readonly service: ServiceContext;
  readonly person: Person;
  readonly record: ActionItemRecord;
}

/** Carries out a change as it stands on its card, or hands it to an agent. */
export function acceptItem(operation: Operation, edited: ActionItemAction): Promise<ActionItem> {
  const action = editedAction(operation.record.item, edited);
  const kind = isChangeType(action.type) ? changeKinds[action.type] : undefined;
  if (kind === undefined) {
    throw new ServiceError(422, `${action.type} is no kind of change that is known here`);
  }
  if (kind === null) throw new ServiceError(422, "This kind of change can't be carried out here");
  if (kind.isAgentsWork) return handToAgent(operation, action);
  const { service, person } = operation;
  return alone(operation, { needsResult: false }, async (record) => {
    const item = { ...record.item, action };
    const sent = await sendChange(service, person, item);
    const made = { url: sentChangeAddress(service, sent), label: sent.label };
    return { ...item, result: { status: "accepted", ...actor(operation), ...made } };
  });
}

async function handToAgent(operation: Operation, action: ActionItemAction): Promise<ActionItem> {
  const { service, person } = operation;
  const item = await alone(operation, { needsResult: false }, async (record) => {
    const { user, acted_at: started_at } = actor(operation);
    const subagent_chat_id = openAgentChat(service, person, record).id;
    const state = { state: "running", operation: "accept" } as const;
    return { ...record.item, action, interaction: { ...state, user, started_at, subagent_chat_id } };
  });
  startAgent(service, person, item);
  return item;
}

/** People change what a proposal says, never what kind of change it is. */
function editedAction({ action: { type } }: ActionItem, edited: ActionItemAction): ActionItemAction {
  return { ...edited, type };
}

export function rejectItem(operation: Operation, action: ActionItemAction): Promise<ActionItem> {
  return alone(operation, { needsResult: false }, async ({ item: { interaction: _, ...item } }) => ({
    ...item,
    // Who undoes the rejection finds the card as it was left.
    action: editedAction(operation.record.item, action),
    result: { status: "rejected", ...actor(operation) },
  }));
}

/** Takes back what was decided, with what it has changed outside. */
export function undoItem(operation: Operation): Promise<ActionItem> {
  return alone(operation, { needsResult: true }, async ({ item }) => {
    if (item.result?.status === "accepted") {
      const mayUndo = item.display_allow_undo || allowsUndo(getActionItemCardDescriptor(item), item);
      if (!mayUndo) throw new ServiceError(422, "This change can't be undone");
      await takeBackChange(operation.service, item);
    }
    const { result: _, interaction: __, ...open } = item;
    return open;
  });
}

function actor({ service, person }: Operation) {
  const { id, email, first_name, last_name, type } = person;
  const user = { id, email, first_name, last_name, full_name: fullName(person), type };
  return { user, acted_at: new Date(service.clock.now()).toISOString() };
}

/** Nobody else does anything to the change meanwhile, and nobody did since the person saw it. */
async function alone(
  { service, record: { id } }: Operation,
  { needsResult }: { readonly needsResult: boolean },
  work: (record: ActionItemRecord) => Promise<ActionItem>,
): Promise<ActionItem> {
  const { store } = service;
  const record = actionItems(store).get(id);
  const isBusy = isBeingDecided(store, id) || record?.item.interaction?.state === "running";
  if (!record || isBusy || Boolean(record.item.result) !== needsResult) throw alreadyDone();
  return whileDeciding(store, id, async () => {
    const item = await work(record);
    const latest = actionItems(store).get(id);
    if (!latest) throw new ServiceError(404, "This change was removed");
    return saveItem(service, { ...latest, item });
  });
}

function alreadyDone(): ServiceError {
  return new ServiceError(409, "This change is already being accepted, rejected or undone");
}
