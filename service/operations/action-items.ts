import type { ActionItem, ActionItemOperationResult } from "@/api/types";
import { acceptItem, type Operation, rejectItem, undoItem } from "../action-items/operate";
import { notFound } from "../contract/service-error";
import { actionItemsOf, actionItems as itemsIn } from "../records/action-items";
import { memberCanvasFor } from "../rights/canvases-and-folders";
import { type OperationRequest, operations } from "./operations";

const PART = "list of proposed changes";

export const actionItems = operations({
  listCanvasActionItems({ user, path, store }) {
    const canvas = memberCanvasFor(store, user, path.canvas_id, "viewer", PART);
    return { data: { action_items: actionItemsOf(store, canvas.id).map(({ item }) => item) } };
  },

  acceptActionItem: async (request) => answer(await acceptItem(operationIn(request), request.body.action)),
  rejectActionItem: async (request) => answer(await rejectItem(operationIn(request), request.body.action)),
  undoActionItem: async (request) => answer(await undoItem(operationIn(request))),
});

type Request = Pick<OperationRequest<"acceptActionItem">, "user" | "path" | "body" | "store" | "service">;

function operationIn({ user, path, body, store, service }: Request): Operation {
  const canvas = memberCanvasFor(store, user, path.canvas_id, "editor", PART);
  const record = itemsIn(store).get(body.action_item.id);
  if (record?.canvas_id !== canvas.id) throw notFound("Proposed change");
  return { service, person: user, record };
}

/** Lists that a new issue joins or leaves. */
const ISSUE_LISTS = ["/action_items/linear/issues", "/action_items/linear/issues_and_projects"];

function answer(action_item: ActionItem): { data: ActionItemOperationResult } {
  const refresh_keys = action_item.action.type === "issue_create" ? ISSUE_LISTS : [];
  return { data: { action_item, refresh_keys } };
}
