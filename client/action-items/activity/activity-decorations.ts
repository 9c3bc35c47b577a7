import "./activity.css";
import type { Node } from "@tiptap/pm/model";
import { Decoration } from "@tiptap/pm/view";
import { cardDecorations } from "@/client/action-items/node/card-decorations";
import { buildInteractionErrorElement } from "./error-element";
import { getInteractionError, hasInteractionActivity } from "./interaction-rules";

/** Says under the head of a card that an agent has failed, and why. */
export const interactionErrors = () =>
  cardDecorations("interactionErrors", (card) => {
    const { actionItem, actionItemId, loadingText } = card.attrs;
    const error = getInteractionError(actionItem?.interaction, loadingText);
    const header = error && findHeader(card);
    if (!header) return null;
    const { operation, message } = error;
    return (position) => {
      // Each document is drawn once, and each of its widgets has an element of its own.
      let destroy: (() => void) | undefined;
      const draw = () => {
        const built = buildInteractionErrorElement(actionItemId, error);
        destroy = built.destroy;
        return built.element;
      };
      return Decoration.widget(position + header.end, draw, {
        key: `interaction-error-${actionItemId}-${operation}-${message}`,
        side: -1,
        ignoreSelection: true,
        stopEvent: () => true,
        destroy: () => destroy?.(),
      });
    };
  });

/** Keeps a place in the head of a card for what its page shows of an agent's work. */
export const activitySlots = () =>
  cardDecorations("activitySlots", (card) => {
    const { actionItem, actionItemId } = card.attrs;
    const header = hasInteractionActivity(actionItem?.interaction) && findHeader(card);
    if (!header) return null;
    const draw = () => {
      const slot = document.createElement("div");
      slot.className = "zr_action_item_activity not-prose";
      slot.contentEditable = "false";
      slot.dataset.actionItemActivity = actionItemId;
      return slot;
    };
    return (position) =>
      Decoration.widget(position + header.contentEnd, draw, {
        key: `action-item-activity-${actionItemId}`,
        side: -1,
        ignoreSelection: true,
        stopEvent: () => true,
      });
  });

interface HeaderPlace {
  /** Both count from where the card's node begins. */
  readonly contentEnd: number;
  readonly end: number;
}

function findHeader(card: Node): HeaderPlace | null {
  let place: HeaderPlace | null = null;
  card.descendants((node, offset) => {
    if (place) return false;
    if (!node.attrs.className?.split(" ").includes("zr_action_item_header")) return true;
    const end = 1 + offset + node.nodeSize;
    place = { contentEnd: end - 1, end };
    return false;
  });
  return place;
}
