/*
 * Turns one canvas and three flags from its parent into an ItemRow for the recents. It works out
 * the title and the icon's tooltip, and gathers up to three signs in the marker, in the order
 * recording, automations, processing. The recording bars come through a dynamic import, so their
 * badge can appear before they do.
 */
import type { Canvas } from "@/api/types";
import { canvasTypeNouns } from "@/client/core/canvas/canvas-type";
import { capitalize } from "@/client/core/format/words";
import { MarqueeText } from "@/client/kit/basics/marquee-text";
import { Spinner } from "@/client/kit/feedback/spinner";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import { startCanvasRowDrag } from "@/client/library/table/canvas-drag";
import { AttachedAutomationsBadge } from "@/client/things/automation/attached-automations-badge";
import { ItemRow } from "./item-row";
import { isChannelAddress } from "./recents";

interface RecentCanvasRowProps {
  readonly canvas: Canvas;
  readonly isActive: boolean;
  readonly isRecordingOngoing: boolean;
  /** The assistant works in one of its chats. */
  readonly isAgentProcessing: boolean;
}

export function RecentCanvasRow({
  canvas,
  isActive,
  isRecordingOngoing,
  isAgentProcessing,
}: RecentCanvasRowProps) {
  // An open canvas shows its own progress.
  const isProcessing = isAgentProcessing && !isActive;
  // Helps decide whether there is a marker at all. A fragment is truthy even when nothing in it
  // renders, so without this test ItemRow would wrap an empty marker for every canvas.
  const isAttached = Boolean(canvas.attached_agents?.length);
  const { icon, subtitle, url } = getCanvasIcon(canvas, "sm", isActive);
  // An empty title gets the fallback as well.
  const title = canvas.title || "Untitled canvas";
  // A canvas without a type takes the noun of "default".
  const kind = capitalize(canvasTypeNouns[canvas.canvas_type ?? "default"]);
  // The subtitle "general" with a Slack or Discord address becomes "#general", and with another
  // address it stays "general". An empty or missing subtitle stays falsy, so the tooltip falls
  // back to kind and title.
  const origin = subtitle && `${isChannelAddress(url) ? "#" : ""}${subtitle}`;
  return (
    <ItemRow
      itemType="canvas"
      itemId={canvas.id}
      link={{ to: "/m/$canvasId", params: { canvasId: canvas.id } }}
      icon={icon}
      iconTooltip={origin || `${kind}: ${title}`}
      name={title}
      title={<MarqueeText text={title} hoverTargetSelector='[data-sidebar="menu-sub-button"]' />}
      isActive={isActive}
      marker={
        (isRecordingOngoing || isAttached || isProcessing) && (
          <>
            {isRecordingOngoing && <RecordingBadge />}
            <AttachedAutomationsBadge canvas={canvas} variant="decorative" className="m-0.5" />
            {isProcessing && <ProcessingMark />}
          </>
        )
      }
      onDragStart={(event) => startCanvasRowDrag(event, canvas, [canvas])}
      menu={(type) => <CanvasItemMenuItems canvas={canvas} type={type} />}
      linkAnalyticsId="sidebar-recently-viewed-item"
      menuAnalyticsId="canvas-options"
      analyticsCategory="sidebar-canvas-list"
    />
  );
}

/**
 * The spinner has no text, so it carries the tooltip's words as its label.
 */
function ProcessingMark() {
  return (
    <Tooltip side="top" content="Korvel is processing">
      <span className="flex size-5 items-center justify-center">
        <Spinner size="xs" aria-label="Korvel is processing" />
      </span>
    </Tooltip>
  );
}

/**
 * Set up once for the module, so all badges share the same import.
 */
const recordingBars = lateModule(() => import("@/client/meetings/recording/recording-bars-indicator"));
const BARS = 4;

function RecordingBadge() {
  // Falsy until the module is there. The inner span has a fixed size, so the badge doesn't change
  // its shape when the bars come in.
  const bars = useLateModule(recordingBars);
  return (
    <Tooltip side="top" content="Currently recording">
      <span
        role="img"
        aria-label="Currently recording"
        className="flex size-5 items-center justify-center rounded-full bg-destructive-subtle"
      >
        <span className="size-3">{bars && <bars.RecordingBarsIndicator barsCount={BARS} />}</span>
      </span>
    </Tooltip>
  );
}
