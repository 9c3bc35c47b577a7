/*
 * Shows a canvas as a small button with its icon and title, and hands a press to onRestoreChat.
 * Icon and title are worked out once per render and used both in the button and in the card that
 * appears on hover. The visible text names the canvas, so the action itself is told by the
 * aria-label and the card's description.
 */
import { DateTime } from "luxon";
import type { Canvas } from "@/api/types";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { TabHoverCardContent } from "@/client/kit/tabs/tab-hover-card-content";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";

interface RestoreChatButtonProps {
  readonly canvas: Canvas;
  readonly className?: string;
  readonly onRestoreChat: () => void;
}

/** Stands for a canvas whose text has taken the page, and brings its chat back beside it. */
export function RestoreChatButton({ canvas, className, onRestoreChat }: RestoreChatButtonProps) {
  const { icon } = getCanvasIcon(canvas, "sm");
  // The clock setting comes from a hook, so it is read here and passed on, which leaves
  // titleWithTime a plain function.
  const title = titleWithTime(canvas, useUses24HourClock());
  return (
    <HoverCard>
      <HoverCardTrigger
        render={
          <Button
            variant="ghost"
            size="xs"
            aria-label="Restore chat"
            analyticsId="restore-chat-from-expanded-canvas-title"
            analyticsCategory="canvas"
            className={cn("min-w-0 max-w-52 shrink text-sm", className)}
            onClick={onRestoreChat}
          >
            {icon}
            <span className="posthog-sensitive truncate">{title}</span>
          </Button>
        }
      />
      <HoverCardContent align="start" sideOffset={6} className="max-w-72">
        <TabHoverCardContent payload={{ icon: <>{icon}</>, title, description: "Restore chat" }} />
      </HoverCardContent>
    </HoverCard>
  );
}

/** Canvases without a title are told apart by when they were begun. */
function titleWithTime({ title, created_at }: Canvas, use24HourClock: boolean): string {
  // An empty title counts as none, just like a missing one.
  if (title) return title;
  // Without a creation time this stays falsy and the result is plain "Untitled canvas". Otherwise
  // luxon reads the ISO time into the local zone by default, and the formatted label follows the
  // comma.
  const begun = created_at && formatDateTimeLabel(DateTime.fromISO(created_at), use24HourClock);
  return begun ? `Untitled canvas, ${begun}` : "Untitled canvas";
}
