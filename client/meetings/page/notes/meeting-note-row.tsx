/*
 * Draws one row of the notes list: an icon, a title, the meeting's time, the progress of its
 * action items and badges for who has access. One CoverLink both opens the note and hands the
 * canvas to startCanvasRowDrag when it is dragged. The badges take a summary instead of the
 * canvas, so accessSummary first condenses permissions and participants for them.
 */
import type { Canvas } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { ListRow } from "@/client/kit/lists/list-row";
import { formatMeetingTime } from "@/client/library/folder/contents/meeting-times";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { startCanvasRowDrag } from "@/client/library/table/canvas-drag";
import { AccessSummaryBadges, type CanvasAccessSummary } from "@/client/meetings/marks/access-summary-badges";
import { ActionItemsProgress } from "@/client/meetings/marks/action-items-progress";
import { collectCanvasParticipants } from "@/client/meetings/marks/participants";

/** Leads to the notes of a meeting, and can be dragged into a folder. */
export function MeetingNoteRow({ canvas }: { readonly canvas: Canvas }) {
  const uses24HourClock = useUses24HourClock();
  // An empty title falls back just as a missing one does. The result serves as the visible title,
  // the link's accessible name and the tab title alike.
  const title = canvas.title || "Untitled canvas";
  return (
    <ListRow
      link={
        <CoverLink
          to="/m/$canvasId"
          params={{ canvasId: canvas.id }}
          aria-label={title}
          data-tab-title={title}
          analyticsId="open-meeting-note"
          analyticsCategory="meetings-page"
          draggable
          // What leaves its day isn't drawn.
          className="-outline-offset-2"
          onDragStart={(event) => startCanvasRowDrag(event, canvas, [canvas])}
        />
      }
      icon={<IconTile>{getCanvasIcon(canvas, "md").icon}</IconTile>}
      title={title}
      detail={formatMeetingTime(canvas, uses24HourClock)}
      trailing={
        <>
          <ActionItemsProgress actionItems={canvas.action_items} />
          <span className="flex min-w-22 justify-end">
            <AccessSummaryBadges accessSummary={accessSummary(canvas)} creatorId={canvas.creator?.id} />
          </span>
        </>
      }
    />
  );
}

function accessSummary(canvas: Canvas): CanvasAccessSummary {
  // The defaults stand in for undefined fields: without permissions, both checks below come out
  // false.
  const { permissions = [], shared_with_calendar_guests = false } = canvas;
  // One matching grant is enough, so duplicates change nothing. People aren't looked up here; they
  // come from collectCanvasParticipants.
  const isOpenTo = (kind: "organization" | "public") =>
    permissions.some(({ grantee_type }) => grantee_type === kind);
  return {
    users: collectCanvasParticipants(canvas),
    hasOrganizationAccess: isOpenTo("organization"),
    hasPublicAccess: isOpenTo("public"),
    hasCalendarGuestAccess: shared_with_calendar_guests,
  };
}
