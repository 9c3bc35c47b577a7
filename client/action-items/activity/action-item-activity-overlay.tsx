/*
 * Renders a page's own component inside the cards of an editor document. The activities are read
 * from the editor's state, and each gets a container element that React fills through a portal.
 * That container is moved into the slot with the card's id, and moved again whenever a transaction
 * has replaced the slot.
 */
import type { Editor } from "@tiptap/core";
import { useEditorState } from "@tiptap/react";
import { type ComponentType, useLayoutEffect, useState } from "react";
import { createPortal } from "react-dom";
import type { ActionItem, ActionItemInteraction } from "@/api/types";
import { isActionItemNode } from "@/client/action-items/node/find-action-item";
import type { ActionItemActivityProps } from "@/client/editor/canvas-editor/canvas-api";
import { hasInteractionActivity } from "./interaction-rules";

interface ActionItemActivityOverlayProps {
  readonly editor: Editor;
  /** What the page shows of an agent's work. */
  readonly component: ComponentType<ActionItemActivityProps> | undefined;
}

/** Puts the page's view of an agent's work into each card that has some: a document holds no components itself. */
export function ActionItemActivityOverlay({ editor, component }: ActionItemActivityOverlayProps) {
  const activities = useEditorState({ editor, selector: () => activitiesIn(editor) });
  if (!component) return null;
  return activities.map((activity) => (
    <PlacedActivity key={activity.id} editor={editor} component={component} {...activity} />
  ));
}

interface Activity {
  readonly id: string;
  readonly interaction: ActionItemInteraction;
  readonly visible: boolean;
}

function activitiesIn(editor: Editor): readonly Activity[] {
  if (editor.isDestroyed) return [];
  // Looks only at the top level of the document. Cards without activity give an empty array, which
  // `flatMap` drops.
  return editor.state.doc.children.filter(isActionItemNode).flatMap(({ attrs }) => {
    const { interaction, is_collapsed }: Partial<ActionItem> = attrs.actionItem ?? {};
    if (!hasInteractionActivity(interaction)) return [];
    // A card that doesn't say whether it is collapsed counts as visible.
    return { id: attrs.actionItemId, interaction, visible: !is_collapsed };
  });
}

interface PlacedActivityProps extends Activity {
  readonly editor: Editor;
  readonly component: ComponentType<ActionItemActivityProps>;
}

function PlacedActivity({ editor, component: Component, id, ...props }: PlacedActivityProps) {
  // Made once per activity. As the portal's target stays the same while it moves between slots,
  // the component inside keeps its state.
  const [container] = useState(() => document.createElement("div"));
  useLayoutEffect(() => {
    // A card that is drawn anew has a new place.
    const place = () => {
      if (editor.isDestroyed) return;
      // Ids may hold quotes or brackets, which would break the selector unless escaped.
      const slot = editor.view.dom.querySelector(`[data-action-item-activity="${CSS.escape(id)}"]`);
      // Runs after every transaction, so a container that is already in place is left untouched.
      if (slot && container.parentElement !== slot) slot.append(container);
    };
    place();
    editor.on("transaction", place);
    return () => {
      editor.off("transaction", place);
      container.remove();
    };
  }, [editor, id, container]);
  return createPortal(<Component {...props} />, container);
}
