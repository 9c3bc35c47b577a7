/*
 * Puts one proposed change into the chat as an editor. The collaboration provider comes first, and
 * the extensions and the readiness are derived from it. The editor gets them together with the
 * item written as markdown. Until the provider is ready a placeholder card is drawn before the
 * editor, which is mounted all the while.
 */
import { useEffect, useId, useState } from "react";
import type { ActionItem, Canvas } from "@/api/types";
import { ActionItemActivityOverlay } from "@/client/action-items/activity/action-item-activity-overlay";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { CardOnItsWay } from "@/client/action-items/list/card-on-its-way";
import type { ActionItemOperation } from "@/client/action-items/operations/action-item-operations";
import { runActionItemOperation } from "@/client/action-items/operations/run-action-item-operation";
import { ActionItemActivityButton } from "@/client/chat/activity/action-items/action-item-activity-button";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { ActionItemsEditor } from "@/client/editor/canvas-editor/action-items-editor";
import { useEditorFeatures, useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import { useEditorCanvasApi } from "@/client/editor/canvas-editor/use-editor-canvas-api";
import { useCollaborationExtensions } from "@/client/editor/collaboration/provider/use-collaboration-extensions";
import { useCollaborationProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { serializeActionItem } from "@/shared/action-items/action-item-markdown";

/** Whoever scrolls back finds a card's document as it was, not on its way again. */
const KEPT_MS = 30_000;

export interface InlineActionItemEditorProps {
  readonly canvas: Canvas;
  readonly actionItem: ActionItem;
  /** Whether the item has a shared document of its own. Else it stands in that of all items of the canvas. */
  readonly usePerItemRooms: boolean;
}

/** The card of a proposed change, to edit and to decide on in the chat. */
export function InlineActionItemEditor({ canvas, actionItem, usePerItemRooms }: InlineActionItemEditorProps) {
  const { user } = useSession();
  const use24h = useUses24HourClock();
  // Made once per mount, so the editor keeps the same extensions from render to render. The clock
  // format and the item's id therefore stay as they were at the first render, and another item
  // needs a card mounted anew.
  const [cardExtensions] = useState(() =>
    createCardExtensions({
      handleAction: (editor, action, actionItemId) =>
        void runActionItemOperation(editor, actionItemId, action as ActionItemOperation),
      use24h,
      inlineActionItemId: actionItem.id,
    }),
  );
  // Without rooms per item the id is left out, and the provider is asked for the document that
  // holds all items of the canvas.
  const collaborationProvider = useCollaborationProvider({
    canvas,
    user,
    isActionItemsCollaboration: true,
    actionItemId: usePerItemRooms ? actionItem.id : undefined,
  });
  // Each retain has exactly one release, 30 seconds after the card goes or its provider changes. A
  // card that is back after 10 seconds with the same provider retains it before the old release
  // runs, so the two holds overlap. The timer isn't cleared, since that would leave a retain
  // without its release.
  useEffect(() => {
    collaborationProvider?.retain();
    return () => void setTimeout(() => collaborationProvider?.release(), KEPT_MS);
  }, [collaborationProvider]);
  // Differs for each mounted card, so two cards of the same item don't share a cursor view.
  const viewId = useId();
  const collaborationExtensions = useCollaborationExtensions({
    collaborationProvider,
    user,
    cursorViewId: `inline-action-item-${actionItem.id}-${viewId}`,
  });
  const { ready } = useCollaborationReady({ collabProvider: collaborationProvider });

  const { api, ...canvasApi } = useEditorCanvasApi(canvas);
  const hasActivity = useFeaturesConfig().features.action_item_activity_ui === true && user !== null;
  const callbacks = hasActivity ? { ...api, actionItemActivity: ActionItemActivityButton } : api;
  const editorFeatures = useEditorFeatures();
  const markdownEngine = useMarkdownEngine();
  // Without a provider this text is also the editor's key, so a changed item mounts a fresh
  // editor. With one the key stays undefined, and new content doesn't mount the editor again.
  const content = serializeActionItem(actionItem);
  return (
    <>
      {!ready && <CardOnItsWay actionItem={actionItem} />}
      <ActionItemsEditor
        // What isn't shared is drawn anew when the service has a new copy.
        key={collaborationProvider ? undefined : content}
        canvas={canvas}
        user={user}
        actionItemId={actionItem.id}
        cardExtensions={cardExtensions}
        collaborationConfig={{ collaborationProvider, collaborationExtensions }}
        content={content}
        hasVisibleContent
        canvasApi={{ ...canvasApi, api: callbacks }}
        editorFeatures={editorFeatures}
        markdownEngine={markdownEngine}
        editorClassName="chat-action-items-editor"
        editorMenus={(editor) => (
          <ActionItemActivityOverlay editor={editor} component={callbacks.actionItemActivity} />
        )}
      />
    </>
  );
}
