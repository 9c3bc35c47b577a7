/*
 * Puts the help items into a dropdown behind a question mark button, with a dot on it while there
 * is unread news. The tracking hook hears of each opening and closing, and gives back the earlier
 * viewing date that the items need to mark what is new.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useHasNewChangelog } from "@/client/shell/changelog/changelog-dialog-provider";
import { ChangelogUnreadDot } from "./changelog-marks";
import { HelpMenuItems } from "./help-menu-items";
import { useChangelogPreviewTracking } from "./use-changelog-preview-tracking";

/** Opens the help menu from the foot of the sidebar. */
export function HelpMenuButton() {
  const hasNewChangelog = useHasNewChangelog();
  const { previewLastViewedDate, handleOpenChange } = useChangelogPreviewTracking();
  // Passes no reason on, so the hook takes each opening as deliberate and marks the news as seen
  // at once, without waiting for the dwell time.
  return (
    <DropdownMenu onOpenChange={(isOpen) => handleOpenChange(isOpen)}>
      <Tooltip side="right" content="Help and resources">
        <DropdownMenuTrigger
          analyticsId="sidebar-help-menu"
          analyticsCategory="sidebar"
          aria-label="Help and resources"
          render={<Button variant="ghost" size="iconXs" className="relative size-7 text-icon-stroke" />}
        >
          <Icon name="IconCircleQuestionmark" />
          {hasNewChangelog && <ChangelogUnreadDot className="absolute top-1 right-1 size-1" />}
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent side="top" align="start" className="w-72">
        <HelpMenuItems previewLastViewedDate={previewLastViewedDate} />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
