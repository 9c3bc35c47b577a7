import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";
import type { Point } from "./geometry";

const CLOSE_DELAY_MS = 100;

interface AnnotationMarkerProps extends AnalyticsProps {
  /** The annotation's number. */
  readonly label: number | string;
  /** Where its middle lies on the surface. */
  readonly point: Point;
  /** Is read while the marker is hovered. */
  readonly body?: string | undefined;
  readonly onClick?: (() => void) | undefined;
  readonly size?: "default" | "small";
}

/** The numbered badge of an annotation. Draws a `button`, or a `span` where there is nothing to be read or done. */
export function AnnotationMarker({
  label,
  point,
  body,
  onClick,
  analyticsId = "show-file-annotation-comment",
  analyticsCategory = "canvas-attachment-panel",
  size = "default",
}: AnnotationMarkerProps) {
  const style = { left: point.x, top: point.y };
  const className = cn(
    // Pressed, it would slip away from under the pointer.
    "absolute flex -translate-1/2 active:-translate-y-1/2 select-none items-center justify-center rounded-full bg-primary font-semibold text-primary-foreground tabular-nums shadow-raised outline-2 outline-white",
    size === "small" ? "h-4 min-w-4 px-0.5 text-xxs" : "h-6 min-w-6 px-1 text-xs",
  );
  if (!body && !onClick) {
    return (
      <span aria-hidden style={style} className={className}>
        {label}
      </span>
    );
  }
  return (
    <HoverCard>
      <HoverCardTrigger
        {...HOVER_CARDS.mark}
        closeDelay={CLOSE_DELAY_MS}
        render={
          <Button
            variant="base"
            size="fitContent"
            aria-label={`Annotation ${label}`}
            analyticsId={analyticsId}
            analyticsCategory={analyticsCategory}
            style={style}
            className={cn(className, "pointer-events-auto")}
            // What lies under the marker takes presses too.
            onPointerDown={(event) => event.stopPropagation()}
            onClick={(event) => {
              event.stopPropagation();
              onClick?.();
            }}
          />
        }
      >
        {label}
      </HoverCardTrigger>
      {body && (
        <HoverCardContent side="top" sideOffset={8} className="min-w-0 max-w-80 px-2.5 py-1.5">
          <p className="posthog-sensitive truncate">{body}</p>
        </HoverCardContent>
      )}
    </HoverCard>
  );
}
