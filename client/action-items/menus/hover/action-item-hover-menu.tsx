/*
 * Offers the actions for the hovered card: have the assistant expand or shorten it, add it to the
 * chat, or discard it. `hoveredCard` picks the few values that the buttons depend on, and
 * `useNowWith` supplies the time by which running work is judged. The item itself is looked up
 * only on a click. Requests to the assistant need both an open chat and the right to edit, "Add to
 * chat" needs just the chat, and discarding just the right to edit.
 */
import type { Editor } from "@tiptap/core";
import { useEditorState } from "@tiptap/react";
import { useEffect, useState } from "react";
import type { ActionItem, ActionItemInteraction } from "@/api/types";
import { getInteractionRefreshDelay } from "@/client/action-items/activity/interaction-rules";
import { findActionItemNodeById } from "@/client/action-items/node/find-action-item";
import { appEvents } from "@/client/core/api/app-events";
import { Toolbar } from "@/client/editor/menus/toolbar";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { discardActionItem } from "./discard-action-item";
import { discardState } from "./discard-state";
import { cardElement, hoveredItemId } from "./hovered-card";
import { leaveCardByKeys } from "./menu-by-keys";

const CATEGORY = "action-item-node-floating-menu";

interface ActionItemHoverMenuProps {
  readonly editor: Editor;
  /** Whether this person may change what is proposed. */
  readonly canEdit: boolean;
  /** Asks the assistant in the open chat to do something with the item; nothing when no chat is open. */
  readonly onAsk: ((item: ActionItem, text: string) => void) | undefined;
}

/** What can be done with a whole proposed change besides deciding on it. */
export function ActionItemHoverMenu({ editor, canEdit, onAsk }: ActionItemHoverMenuProps) {
  // The selector returns a new object each time, so this relies on `useEditorState` comparing
  // results by value.
  const card = useEditorState({ editor, selector: () => hoveredCard(editor) });
  // Hooks have to run on every draw, so this stands before the early return and takes an undefined
  // interaction too.
  const now = useNowWith(card?.interaction);
  if (!card) return null;
  const { id, type, interaction, loadingText } = card;

  // Takes an action and returns a click handler. The handler rebuilds the item from the card's
  // fields at that moment, so it includes what people have typed since the menu appeared. If the
  // card is gone or gives no item, the click does nothing.
  const withItem = (use: (item: ActionItem) => void) => () => {
    const node = findActionItemNodeById(editor, id)?.node;
    const item = node && rebuildActionItemFromFields(node);
    if (item) use(item);
  };
  const ask = (text: string) => withItem((item) => onAsk?.(item, text));
  // Decides the label and the disabled state for this draw. `discardActionItem` checks again with
  // the time of the click.
  const discard = discardState({ interaction }, loadingText, now);
  return (
    <Toolbar.Wrapper aria-label="Proposed change" className="p-0.5">
      {onAsk && canEdit && (
        <>
          <IconButton
            label="Expand this"
            side="top"
            size="xs"
            analyticsId={`expand-${type}-action-item`}
            analyticsCategory={CATEGORY}
            onClick={ask("Expand this")}
          >
            <Icon name="IconExpandVertical" />
          </IconButton>
          <IconButton
            label="Shorten this"
            side="top"
            size="xs"
            analyticsId={`shorten-${type}-action-item`}
            analyticsCategory={CATEGORY}
            onClick={ask("Shorten this")}
          >
            <Icon name="IconCondenseVertical" />
          </IconButton>
        </>
      )}
      {onAsk && (
        <IconButton
          label="Add to chat"
          side="top"
          size="iconXs"
          analyticsId="chat-with-action-item"
          analyticsCategory={CATEGORY}
          onClick={withItem((item) => appEvents.emit("chat-with-action-item", item))}
        >
          <Icon name="IconBubble2" />
        </IconButton>
      )}
      {onAsk && canEdit && <Toolbar.Divider />}
      {canEdit && (
        <DisabledReason reason={discard.isDisabled ? discard.tooltip : null} side="top">
          <IconButton
            label={discard.tooltip}
            side="top"
            size="iconXs"
            analyticsId="discard-action-item"
            analyticsCategory={CATEGORY}
            disabled={discard.isDisabled}
            onClick={({ detail }) => {
              // Bound to the id and not to a position, which edits elsewhere could shift.
              const remove = () => discardActionItem(editor, id);
              // A click made by the keyboard has a `detail` of 0, the first click of a pointer 1
              // and the second 2. With the keys, focus has to find another place, because the
              // button disappears with its card.
              if (detail === 0) leaveCardByKeys(cardElement(editor, id), remove);
              // By the second click of a double one the next card has moved under the pointer.
              else if (detail === 1) remove();
            }}
          >
            <Icon name="IconTrashCan" />
          </IconButton>
        </DisabledReason>
      )}
    </Toolbar.Wrapper>
  );
}

/** As much of the card as the menu shows: it isn't drawn again while somebody writes there. */
function hoveredCard(editor: Editor) {
  // The storage is read only while the editor lives. No hovered card, or an id without a node,
  // gives null, and the menu draws nothing.
  const id = editor.isDestroyed ? null : hoveredItemId(editor);
  const node = id === null ? undefined : findActionItemNodeById(editor, id)?.node;
  if (id === null || !node) return null;
  const { action, interaction }: ActionItem = node.attrs.actionItem;
  // Kept on the node beside the item, and enough by itself to block discarding.
  const loadingText: string | null = node.attrs.loadingText;
  return { id, type: action.type, interaction, loadingText };
}

/** The time, told anew when what is shown of an agent's work changes by itself. */
function useNowWith(interaction: ActionItemInteraction | null | undefined): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    // A delay of null means there is no change to wait for, so no timer is set.
    const delayMs = getInteractionRefreshDelay(interaction);
    if (delayMs === null) return undefined;
    const timer = setTimeout(() => setNow(Date.now()), delayMs);
    // Another interaction, or the end of the menu, cancels the timer that was set for the old one.
    return () => clearTimeout(timer);
  }, [interaction]);
  return now;
}
