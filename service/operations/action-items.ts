/*
 * Answers the requests that list a canvas's proposed changes and that accept, reject or undo one.
 * Listing asks for a viewer of the canvas, deciding for an editor. `operationIn` turns a request
 * into the person and the record to work on, the imported functions carry the decision out, and
 * `answer` adds what the client needs next: which lists have changed and which page to go on with.
 * Accepting and rejecting take the action from the body, with the person's edits; undoing doesn't.
 */
import type { ActionItem, ActionItemOperationResult } from "@/api/types";
import { acceptItem, type Operation, rejectItem, undoItem } from "../action-items/operate";
import { notFound } from "../contract/service-error";
import { actionItemsOf, actionItems as itemsIn } from "../records/action-items";
import { memberCanvasFor } from "../rights/canvases-and-folders";
import { type OperationRequest, operations } from "./operations";

const PART = "list of proposed changes";

export const actionItems = operations({
  listCanvasActionItems({ user, path, store, service }) {
    const canvas = memberCanvasFor(store, user, path.canvas_id, "viewer", PART);
    // Where their cards aren't open, people decide on what they read here.
    const records = actionItemsOf(store, canvas.id).flatMap(({ id }) => service.readActionItem(id) ?? []);
    return { data: { action_items: records.map(({ item }) => item) } };
  },

  acceptActionItem: async (request) => answer(await acceptItem(operationIn(request), request.body.action)),
  rejectActionItem: async (request) => answer(await rejectItem(operationIn(request), request.body.action)),
  undoActionItem: async (request) => answer(await undoItem(operationIn(request))),
});

type Request = Pick<OperationRequest<"acceptActionItem">, "user" | "path" | "body" | "store" | "service">;

function operationIn({ user, path, body, store, service }: Request): Operation {
  const canvas = memberCanvasFor(store, user, path.canvas_id, "editor", PART);
  const record = itemsIn(store).get(body.action_item.id);
  // An unknown id gives undefined, which differs from the canvas's id as well, so both cases get
  // one answer.
  if (record?.canvas_id !== canvas.id) throw notFound("Proposed change");
  return { service, person: user, record };
}

/** Lists that a change joins, leaves or changes, by the beginning of its type. */
const CHANGED_LISTS: Readonly<Record<string, readonly string[]>> = {
  issue_create: ["/action_items/linear/issues", "/action_items/linear/issues_and_projects"],
  folder: ["/folders", "/action_items/korvel/folders"],
  canvas: ["/canvas/"],
  agent: ["/canvas/"],
  run: ["/canvas/"],
  automation: ["/canvas/"],
  skill: ["/canvas/"],
  wiki: ["/canvas/", "/wiki/landing", "/wiki/pages"],
};

/** With these people go on in the other system, which opens for them. */
const BEGUN_HERE: ReadonlySet<unknown> = new Set(["google_calendar_event_schedule", "lovable_build"]);

function answer(action_item: ActionItem): { data: ActionItemOperationResult } {
  const { action, result } = action_item;
  const { type, creation_mode } = action;
  const goesOnThere = BEGUN_HERE.has(type) || creation_mode === "manual";
  // An address is given only for an accepted change that has one; whatever else the chain yields
  // becomes null.
  const post_accept_trigger_url = (goesOnThere && result?.status === "accepted" && result.url) || null;
  // The whole type goes first, so `issue_create` is found as it stands. Otherwise the part before
  // the first underscore counts: `google_calendar_event_schedule` gives `google`, which isn't
  // listed, so the keys stay empty.
  const refresh_keys = CHANGED_LISTS[type] ?? CHANGED_LISTS[type.split("_", 1)[0] ?? ""] ?? [];
  return { data: { action_item, refresh_keys: [...refresh_keys], post_accept_trigger_url } };
}
