/*
 * Shows a canvas's proposed changes as editable cards, either with one document per item or with
 * all of them in a single editor. The component gathers session, features, extensions and canvas
 * callbacks into one set of editor props that both forms share. From the menu over a card, a
 * question goes to the current chat through askAboutActionItem. In the per-item form, updates are
 * handed to keepActionItem together with the query client.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import type { ActionItem, Canvas } from "@/api/types";
import { ActionItemActivityOverlay } from "@/client/action-items/activity/action-item-activity-overlay";
import { ActionItemList } from "@/client/action-items/list/action-item-list";
import type { ActionItemEditorProps } from "@/client/action-items/list/action-item-room-editor";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { keepActionItem } from "@/client/action-items/list/keep-action-item";
import { ActionItemFloatingMenu } from "@/client/action-items/menus/hover/action-item-floating-menu";
import { ActionItemHoverMenu } from "@/client/action-items/menus/hover/action-item-hover-menu";
import type { ActionItemOperation } from "@/client/action-items/operations/action-item-operations";
import { runActionItemOperation } from "@/client/action-items/operations/run-action-item-operation";
import { ActionItemActivityButton } from "@/client/chat/activity/action-items/action-item-activity-button";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { ActionItemsEditor } from "@/client/editor/canvas-editor/action-items-editor";
import { useEditorFeatures, useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import { useEditorCanvasApi } from "@/client/editor/canvas-editor/use-editor-canvas-api";
import { serializeActionItems } from "@/shared/action-items/action-item-markdown";
import { askAboutActionItem } from "./ask-about-action-item";
import { CARDS_SLOT } from "./card-beside";
import { tellContentError } from "./tell-content-error";
import { useNamedCard } from "./use-named-card";

interface CanvasActionItemsProps {
  readonly canvas: Canvas;
  readonly actionItems: readonly ActionItem[];
  /** Whether each item has a shared document of its own. */
  readonly usePerItemRooms: boolean;
}

/** The changes that are proposed in a canvas, as cards under its text. */
export function CanvasActionItems({ canvas, actionItems, usePerItemRooms }: CanvasActionItemsProps) {
  const { user } = useSession();
  const { chatId } = useCurrentCanvas();
  const queryClient = useQueryClient();
  const use24h = useUses24HourClock();
  // The initializer runs once per mount, so the editors get the same extensions on later renders
  // instead of a new set each time. The clock format is the one from the first render.
  const [cardExtensions] = useState(() =>
    createCardExtensions({
      handleAction: (editor, action, actionItemId) =>
        void runActionItemOperation(editor, actionItemId, action as ActionItemOperation),
      use24h,
    }),
  );
  // The api is taken out of the rest so that it can be extended below and put back under the same
  // name.
  const { api, ...canvasApi } = useEditorCanvasApi(canvas);
  // The feature has to be exactly true, and somebody has to be signed in.
  const hasActivity = useFeaturesConfig().features.action_item_activity_ui === true && user !== null;
  // The activity button is added to a copy, so the api from the hook isn't changed.
  const callbacks = hasActivity ? { ...api, actionItemActivity: ActionItemActivityButton } : api;
  const { userCanEditCanvas } = canvasApi.config;
  // The menu offers editing and asking. Somebody who can't edit but has a chat open still gets it
  // for asking; with neither there is nothing to offer and it is left out.
  const hasMenu = userCanEditCanvas || chatId !== undefined;
  // Two hooks are called inside this object, so it has to be built on every render, not behind a
  // condition or after an early return.
  const editorProps: ActionItemEditorProps = {
    canvas,
    user,
    cardExtensions,
    canvasApi: { ...canvasApi, api: callbacks },
    // Called with an editor, so that overlay and menu belong to the one whose cards they serve.
    // Without a chat, onAsk is undefined, though the menu may still be there for editing.
    editorMenus: (editor) => (
      <>
        <ActionItemActivityOverlay editor={editor} component={callbacks.actionItemActivity} />
        {hasMenu && (
          <ActionItemFloatingMenu editor={editor}>
            <ActionItemHoverMenu
              editor={editor}
              canEdit={userCanEditCanvas}
              onAsk={chatId ? (item, text) => askAboutActionItem(canvas.id, chatId, item, text) : undefined}
            />
          </ActionItemFloatingMenu>
        )}
      </>
    ),
    editorFeatures: useEditorFeatures(),
    markdownEngine: useMarkdownEngine(),
    onContentError: tellContentError,
  };
  const section = useRef<HTMLElement>(null);
  useNamedCard(section);
  // With rooms, the list gets the records themselves and reports updates by item id. Without them,
  // the records are serialized into the content of one editor.
  return (
    <section ref={section} data-slot={CARDS_SLOT} aria-label="Proposed changes" className="mt-6">
      {usePerItemRooms ? (
        <ActionItemList
          actionItems={actionItems}
          editorProps={editorProps}
          onActionItemUpdate={(id, item) => keepActionItem(queryClient, canvas.id, id, item)}
        />
      ) : (
        // The service's records follow the cards.
        <ActionItemsEditor {...editorProps} content={serializeActionItems(actionItems)} hasVisibleContent />
      )}
    </section>
  );
}
