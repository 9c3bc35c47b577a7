import type { ActionItem } from "@/api/types";
import {
  ActionItemsEditor,
  type ActionItemsEditorProps,
} from "@/client/editor/canvas-editor/action-items-editor";
import { useCanvasCollaboration } from "@/client/editor/collaboration/provider/use-collaboration-extensions";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { serializeActionItem } from "@/shared/action-items/action-item-markdown";
import { CardOnItsWay } from "./card-on-its-way";

/** What all editors of a canvas's items share. */
export type ActionItemEditorProps = Omit<
  ActionItemsEditorProps,
  "actionItemId" | "content" | "hasVisibleContent" | "collaborationConfig" | "onUpdate"
>;

export interface ActionItemRoomEditorProps {
  readonly actionItem: ActionItem;
  readonly editorProps: ActionItemEditorProps;
  /** Hears of the item as its card shows it, or of null once the card is gone. */
  readonly onActionItemUpdate: (actionItemId: string, item: ActionItem | null) => void;
}

/** The card of one item, which has a shared document of its own. */
export function ActionItemRoomEditor({
  actionItem,
  editorProps,
  onActionItemUpdate,
}: ActionItemRoomEditorProps) {
  const { canvas, user } = editorProps;
  const collaboration = useCanvasCollaboration({
    canvas,
    user,
    isActionItemsCollaboration: true,
    actionItemId: actionItem.id,
  });
  const { ready } = useCollaborationReady({ collabProvider: collaboration.collaborationProvider });
  return (
    <>
      {!ready && <CardOnItsWay actionItem={actionItem} />}
      <ActionItemsEditor
        {...editorProps}
        actionItemId={actionItem.id}
        content={serializeActionItem(actionItem)}
        hasVisibleContent
        collaborationConfig={collaboration}
        onUpdate={(_, { action_items: [item = null] = [] }) => onActionItemUpdate(actionItem.id, item)}
      />
    </>
  );
}
