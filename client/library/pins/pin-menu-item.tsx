/*
 * Renders the menu entry that pins or unpins an item. State, label and handler come from
 * `usePinnedItem`, so the entry agrees with other pin controls of the same item.
 */
import { Icon } from "@/client/kit/icons/icon";
import { ItemMenuItem, type ItemMenuType } from "@/client/library/item-menu/item-menu-item";
import { type PinnableItem, pinLabel, usePinnedItem } from "./use-pinned-item";

interface PinMenuItemProps extends PinnableItem {
  readonly type: ItemMenuType;
  readonly analyticsCategory: string;
}

/** Pins an item to the sidebar or takes it off again, from the item's menu. */
export function PinMenuItem({ type, analyticsCategory, itemId, itemType }: PinMenuItemProps) {
  // Pending covers the first load too, when it isn't known yet which way a click should go.
  const { isPinned, isPending, handleTogglePin } = usePinnedItem({ itemId, itemType });
  return (
    <ItemMenuItem
      type={type}
      disabled={isPending}
      analyticsId={`${isPinned ? "unpin" : "pin"}-${itemType}`}
      analyticsCategory={analyticsCategory}
      onClick={handleTogglePin}
    >
      <Icon name="IconPin" filled={isPinned} />
      {pinLabel(isPinned)}
    </ItemMenuItem>
  );
}
