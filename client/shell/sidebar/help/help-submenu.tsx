/*
 * Offers the help items as a submenu, with the unread dot on its trigger. Unlike a button's menu
 * it can open by mere hovering, so both the reason for opening and clicks on the trigger go to the
 * tracking hook.
 */
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenuSub, DropdownMenuSubContent } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuSubTrigger } from "@/client/kit/menus/dropdown-menu-items";
import { useHasNewChangelog } from "@/client/shell/changelog/changelog-dialog-provider";
import { ChangelogUnreadDot } from "./changelog-marks";
import { HelpMenuItems } from "./help-menu-items";
import { useChangelogPreviewTracking } from "./use-changelog-preview-tracking";

/** The help menu inside another menu, which has the way to the settings itself. */
export function HelpSubmenu() {
  const hasNewChangelog = useHasNewChangelog();
  const { previewLastViewedDate, handleOpenChange, handleTriggerClick } = useChangelogPreviewTracking();
  // Opened by hovering and closed after 900 ms, the news stays unread; after 1500 ms or more it
  // counts as seen. A click on the trigger meanwhile counts at once.
  return (
    <DropdownMenuSub onOpenChange={(isOpen, { reason }) => handleOpenChange(isOpen, reason)}>
      <DropdownMenuSubTrigger onClick={handleTriggerClick}>
        <Icon name="IconCircleQuestionmark" />
        <span className="flex-1">Help</span>
        {hasNewChangelog && <ChangelogUnreadDot className="size-1.5" />}
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent className="w-72 rounded-xl">
        <HelpMenuItems previewLastViewedDate={previewLastViewedDate} showSettings={false} />
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  );
}
