/*
 * Draws the first items as live editors and the rest as placeholders, which turn into editors as
 * the count from `useOneByOne` grows.
 */
import type { ActionItem } from "@/api/types";
import { ActionItemRoomEditor, type ActionItemRoomEditorProps } from "./action-item-room-editor";
import { CardOnItsWay } from "./card-on-its-way";
import { useOneByOne } from "./use-one-by-one";

interface ActionItemListProps extends Omit<ActionItemRoomEditorProps, "actionItem"> {
  readonly actionItems: readonly ActionItem[];
}

/** The cards of a canvas's items, each with a shared document of its own. */
export function ActionItemList({ actionItems, ...props }: ActionItemListProps) {
  // With five items and a count of 3, indexes 0 to 2 are editors and 3 and 4 still wait.
  const drawnCount = useOneByOne(actionItems.length);
  return (
    <div className="flex flex-col gap-2">
      {actionItems.map((item, index) =>
        index < drawnCount ? (
          <ActionItemRoomEditor key={item.id} actionItem={item} {...props} />
        ) : (
          <CardOnItsWay key={item.id} actionItem={item} />
        ),
      )}
    </div>
  );
}
