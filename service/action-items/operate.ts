/*
 * Decides proposed changes: accepts, rejects or undoes them for one person. Each path goes through
 * alone, which reads the record afresh, refuses it if it is busy or in the wrong state, runs the
 * work and saves the outcome. Accepting has three routes: changes made here, changes sent outside,
 * and work handed to an agent. What a change made here remembers is saved beside the item, and
 * undoItem hands it back later.
 */
import type { ActionItem, ActionItemAction, ActionItemType } from "@/api/types";
import { getActionItemCardDescriptor } from "@/shared/action-items/cards/card-registry";
import { allowsUndo } from "@/shared/action-items/cards/frame/card-descriptor";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { type ActionItemRecord, actionItems } from "../records/action-items";
import { fullName, type Person } from "../records/people";
import { openAgentChat, startAgent } from "./agent-work";
import { changeKinds, isChangeType } from "./change-kinds";
import { isBeingDecided, whileDeciding } from "./decisions";
import { changesHere } from "./here/changes-here";
import { saveItem } from "./save-item";
import { sendChange, sentChangeAddress, takeBackChange } from "./send-change";

/** What one person does to a proposed change. */
export interface Operation {
  readonly service: ServiceContext;
  readonly person: Person;
  /**
   * The record as the caller read it. The item to decide is read again by its id in alone; from
   * this one comes the kind of change.
   */
  readonly record: ActionItemRecord;
}

/** Carries out a change as it stands on its card, or hands it to an agent. */
export function acceptItem(operation: Operation, edited: ActionItemAction): Promise<ActionItem> {
  const action = editedAction(operation.record.item, edited);
  // Undefined means an unknown kind and null means a change made here, so the two checks below
  // must stay apart.
  const kind = isChangeType(action.type) ? changeKinds[action.type] : undefined;
  if (kind === undefined) {
    throw new ServiceError(422, `${action.type} is no kind of change that is known here`);
  }
  if (kind === null) return makeHere(operation, action);
  if (kind.isAgentsWork) return handToAgent(operation, action);
  const { service, person } = operation;
  return alone(operation, { needsResult: false }, async (record) => {
    const item = { ...record.item, action };
    // Nothing is saved before this succeeds: if sending fails, the card stays open.
    const sent = await sendChange(service, person, item);
    const made = { url: sentChangeAddress(service, sent), label: sent.label };
    return { item: { ...item, result: { status: "accepted", ...actor(operation), ...made } } };
  });
}

/** A change of the workspace itself, with the rights of whoever accepts it. */
function makeHere(operation: Operation, action: ActionItemAction): Promise<ActionItem> {
  const change = changesHere[action.type as ActionItemType];
  if (!change) throw new ServiceError(422, "This kind of change can't be carried out");
  return alone(operation, { needsResult: false }, async (record) => {
    const { path, memory } = await change.make(operation, action);
    const result = { status: "accepted", ...actor(operation), url: path } as const;
    return { item: { ...record.item, action, result }, memory };
  });
}

/**
 * The item is saved as running first, and only then does the agent start. That state keeps alone
 * refusing other decisions after this one has ended.
 */
async function handToAgent(operation: Operation, action: ActionItemAction): Promise<ActionItem> {
  const { service, person } = operation;
  const item = await alone(operation, { needsResult: false }, async (record) => {
    const { user, acted_at: started_at } = actor(operation);
    const subagent_chat_id = openAgentChat(service, person, record).id;
    const state = { state: "running", operation: "accept" } as const;
    const interaction = { ...state, user, started_at, subagent_chat_id };
    return { item: { ...record.item, action, interaction } };
  });
  startAgent(service, person, item);
  return item;
}

/** People change what a proposal says, never what kind of change it is. */
function editedAction({ action: { type } }: ActionItem, edited: ActionItemAction): ActionItemAction {
  // The type comes last, so it overrides whatever type the edited action carries.
  return { ...edited, type };
}

export function rejectItem(operation: Operation, action: ActionItemAction): Promise<ActionItem> {
  return alone(operation, { needsResult: false }, async ({ item: { interaction: _, ...item } }) => ({
    item: {
      ...item,
      // Who undoes the rejection finds the card as it was left.
      action: editedAction(operation.record.item, action),
      result: { status: "rejected", ...actor(operation) },
    },
  }));
}

/** Takes back what was decided, with what it has changed here or outside. */
export function undoItem(operation: Operation): Promise<ActionItem> {
  return alone(operation, { needsResult: true }, async ({ item, memory }) => {
    // A rejection has changed nothing else, so undoing it only removes the result.
    if (item.result?.status === "accepted") {
      const mayUndo = item.display_allow_undo || allowsUndo(getActionItemCardDescriptor(item), item);
      if (!mayUndo) throw new ServiceError(422, "This change can't be undone");
      const here = changesHere[item.action.type as ActionItemType];
      // Awaited before the result is removed: if taking back fails, the decision stands.
      await (here ? here.takeBack(operation, memory) : takeBackChange(operation.service, item));
    }
    const { result: _, interaction: __, ...open } = item;
    // The key must be there although it is undefined: alone spreads it over the latest record, and
    // without it the old memory would stay.
    return { item: open, memory: undefined };
  });
}

function actor({ service, person }: Operation) {
  const { id, email, first_name, last_name, type } = person;
  const user = { id, email, first_name, last_name, full_name: fullName(person), type };
  return { user, acted_at: service.clock.iso() };
}

/** Nobody else does anything to the change meanwhile, and nobody did since the person saw it. */
async function alone(
  { service, record: { id } }: Operation,
  { needsResult }: { readonly needsResult: boolean },
  work: (record: ActionItemRecord) => Promise<Pick<ActionItemRecord, "item" | "memory">>,
): Promise<ActionItem> {
  const { store } = service;
  const record = actionItems(store).get(id);
  // Busy in either of two ways: a decision is under way, or an agent is still running on it.
  const isBusy = isBeingDecided(store, id) || record?.item.interaction?.state === "running";
  // Accepting and rejecting need an item without a result, undoing needs one with a result.
  // Whoever accepts an item that was accepted a moment ago gets the 409.
  if (!record || isBusy || Boolean(record.item.result) !== needsResult) throw alreadyDone();
  return whileDeciding(store, id, async () => {
    const decided = await work(record).catch(refuse);
    // Read again because the work may have taken long. Only item and memory are replaced; other
    // fields keep their latest values, and a record removed meanwhile isn't saved back.
    const latest = actionItems(store).get(id);
    if (!latest) throw new ServiceError(404, "This change was removed");
    return saveItem(service, { ...latest, ...decided });
  });
}

/** A conflict stands for somebody else's decision. People read other reasons as they were given. */
function refuse(error: unknown): never {
  // Work that fails with 409, such as a passage that has changed since, becomes a 422 with the
  // same detail and extras. So a 409 from here comes from alreadyDone alone.
  if (error instanceof ServiceError && error.status === 409) {
    throw new ServiceError(422, error.detail, error.extras);
  }
  throw error;
}

function alreadyDone(): ServiceError {
  return new ServiceError(409, "This change is already being accepted, rejected or undone");
}
