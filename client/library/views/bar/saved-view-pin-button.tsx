/*
 * Draws a toggle whose label, icon and analytics id follow the pin state that the shared hook
 * reports for this view.
 */
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { pinLabel, usePinnedItem } from "@/client/library/pins/use-pinned-item";

/** Keeps the open view in the sidebar, or takes it out. */
export function SavedViewPinButton({ savedViewId }: { readonly savedViewId: string }) {
  const { isPinned, isPending, handleTogglePin } = usePinnedItem({
    itemType: "saved_canvas_list_view",
    itemId: savedViewId,
  });
  // Disabled while a change is pending, so that a second click cannot send another toggle before
  // the first is settled.
  return (
    <IconButton
      label={pinLabel(isPinned)}
      side="bottom"
      size="iconXs"
      className="text-icon-stroke"
      disabled={isPending}
      analyticsId={`${isPinned ? "unpin" : "pin"}-active-saved-canvas-list-view`}
      analyticsCategory="canvases"
      onClick={handleTogglePin}
    >
      <Icon name="IconPin" size={14} filled={isPinned} />
    </IconButton>
  );
}
