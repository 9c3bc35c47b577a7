import type { NodeView } from "@tiptap/pm/view";
import { actionItemCard } from "./action-item-card";

/**
 * Draws one card of a document that holds many. The others are there without any content: a hundred of them cost next to
 * nothing.
 */
export function inlineActionItemCard(actionItemId: string): typeof actionItemCard {
  return actionItemCard.extend({
    addNodeView() {
      const drawCard = this.parent?.();
      return (props) => {
        const isShown = props.node.attrs.actionItemId === actionItemId;
        const view: NodeView = isShown && drawCard ? drawCard(props) : { dom: hiddenPlace() };
        const update = view.update?.bind(view);
        // The editor may offer a place to the card that comes next.
        view.update = (node, ...rest) => {
          if (node.type !== props.node.type || (node.attrs.actionItemId === actionItemId) !== isShown)
            return false;
          return update?.(node, ...rest) ?? true;
        };
        return view;
      };
    },
  });
}

function hiddenPlace(): HTMLElement {
  const place = document.createElement("div");
  place.hidden = true;
  return place;
}
