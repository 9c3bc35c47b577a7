import type { Canvas } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { AppLink } from "@/client/kit/basics/app-link";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { ListRow } from "@/client/kit/lists/list-row";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { formatMeetingTime } from "./meeting-times";

/** Leads to the notes of a meeting. */
export function FolderMeetingRow({ canvas }: { readonly canvas: Canvas }) {
  const uses24HourClock = useUses24HourClock();
  const title = canvas.title || "Untitled canvas";
  return (
    <ListRow
      render={
        <AppLink
          unstyled
          to="/m/$canvasId"
          params={{ canvasId: canvas.id }}
          data-tab-title={title}
          analyticsId="open-folder-meeting-note"
          analyticsCategory="folder-meetings"
        />
      }
      icon={<IconTile>{getCanvasIcon(canvas, "md").icon}</IconTile>}
      title={title}
      detail={formatMeetingTime(canvas, uses24HourClock)}
      // The tile stands on the page's margin, the row's ground outside.
      className="-mx-2 w-auto"
    />
  );
}
