import type { Editor } from "@tiptap/core";
import type { ActionItem } from "@/api/types";
import { findActionItemNodeById } from "@/client/action-items/node/find-action-item";
import { apiClient } from "@/client/core/api/api-client";
import { getErrorStatusCode } from "@/client/core/api/api-error";
import { appEvents } from "@/client/core/api/app-events";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasActionItemsQueryOptions } from "@/client/core/queries/action-items";
import { invalidateByRefreshKeys } from "@/client/core/queries/refresh-keys";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { showErrorToast, showInfoToast } from "@/client/kit/feedback/show-toasts";
import { missingPart } from "@/shared/action-items/missing-part";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { checkAddress } from "@/shared/address/check-address";
import {
  type ActionItemOperation,
  type ActionItemRequest,
  actionItemLoadingLabel,
  carryActionItemDraft,
} from "./action-item-operations";
import { applyActionItemResult } from "./apply-action-item-result";
import { clearProgress, clearProgressOnceChanged, showProgress } from "./progress";
import { focusReturner } from "./return-focus";

const IN_PROGRESS = "This change proposal is already being accepted, rejected, or undone.";
const NOT_ALLOWED = "You are not allowed to act on this action item";

/** Does what a button of a proposed change asks for. The editor is the one that holds the change's card. */
export async function runActionItemOperation(
  editor: Editor,
  actionItemId: string,
  operation: ActionItemOperation,
): Promise<void> {
  if (operation === "view-diff") openActionItemDiff(editor, actionItemId);
  else await performActionItemRequest(editor, actionItemId, operation);
}

/** Lets the page compare a change, as its card shows it, with what is there now. */
function openActionItemDiff(editor: Editor, actionItemId: string): void {
  const card = findActionItemNodeById(editor, actionItemId)?.node;
  const item = card && rebuildActionItemFromFields(card);
  if (item) appEvents.emit("view-action-item-diff", item.action);
}

async function performActionItemRequest(
  editor: Editor,
  actionItemId: string,
  operation: ActionItemRequest,
): Promise<void> {
  const canvasApi = getEditorCanvasApi(editor);
  const canvasId = canvasApi?.canvas?.id;
  const card = findActionItemNodeById(editor, actionItemId)?.node;
  const item = card && rebuildActionItemFromFields(card);
  if (!canvasId || !item || card.attrs.loadingText) return;
  if (!canvasApi.config.userCanEditCanvas) {
    showErrorToast(NOT_ALLOWED);
    return;
  }
  // Known before the service says so: the card would be locked for everybody meanwhile.
  const missing = operation === "accept" && missingPart(carryActionItemDraft(item, false, operation).action);
  if (missing) {
    showErrorToast(missing);
    return;
  }
  const returnFocus = focusReturner(editor, actionItemId);
  showProgress(editor, actionItemId, actionItemLoadingLabel(item, operation));
  try {
    await sendRequest(canvasId, item, operation);
    void forgetEdits(editor);
    clearProgressOnceChanged(editor, actionItemId, card.attrs.actionItem, returnFocus);
  } catch (error) {
    tellFailure(error);
    clearProgress(editor, actionItemId);
    returnFocus();
  }
}

/** Taken back now, an edit would have the card say something else than what was decided. */
async function forgetEdits(editor: Editor): Promise<void> {
  // Chats show buttons of changes before any document is open, and needn't load what documents are made of.
  const { yUndoPluginKey } = await import("@tiptap/y-tiptap");
  if (!editor.isDestroyed) yUndoPluginKey.getState(editor.state)?.undoManager.clear();
}

/** Does the same to a change whose card isn't open in this window: with what the service knows of it. */
export async function runActionItemRequestWithoutCard(
  canvasId: string,
  actionItemId: string,
  operation: ActionItemRequest,
): Promise<void> {
  try {
    const { data } = await appQueryClient.fetchQuery(canvasActionItemsQueryOptions(canvasId));
    const item = data.action_items.find(({ id }) => id === actionItemId);
    if (item) await sendRequest(canvasId, item, operation);
  } catch (error) {
    tellFailure(error);
  }
}

function tellFailure(error: unknown): void {
  if (getErrorStatusCode(error) === 409) showInfoToast(IN_PROGRESS);
  else showErrorToast(error);
}

async function sendRequest(canvasId: string, shown: ActionItem, operation: ActionItemRequest): Promise<void> {
  const item = carryActionItemDraft(shown, operation === "draft", operation);
  const { id, action, analyzed_at } = item;
  const path = operation === "draft" ? "accept" : operation;
  const { data: answer, error } = await apiClient.POST(`/canvas/{canvas_id}/action_items/${path}`, {
    params: { path: { canvas_id: canvasId } },
    body: { ...item, action_item: { id, action, ...(analyzed_at && { analyzed_at }) } },
  });
  if (error) throw error;
  const { refresh_keys, post_accept_trigger_url: address, action_item } = answer.data;
  if (operation !== "reject") void invalidateByRefreshKeys(appQueryClient, refresh_keys);
  openAddress(address);
  applyActionItemResult(appQueryClient, canvasId, action_item);
}

/** The service has it from what an outside system answered. */
function openAddress(address: string | null | undefined): void {
  const checked = address && checkAddress(address);
  if (checked) window.open(checked.href, "_blank", "noopener,noreferrer");
}
