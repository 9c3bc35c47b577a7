/*
 * Lays out one row as a list item with a glyph column and a content column, and draws the line
 * down to the next visible row. The place props, worked out by placeRailRows, decide whether the
 * row shows and whether that line runs straight on or ends in a curve.
 */
import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import "./rail.css";
import type { RailRowPlace } from "./rail-rows";

interface RailStepFrameProps extends RailRowPlace {
  /**
   * Hidden rows stay in the page, so a batch toggle can refer to this id even while the batch is
   * closed.
   */
  readonly id: string;
  readonly icon: IconName;
  readonly isError?: boolean | undefined;
  readonly isBatched: boolean;
  readonly children: ReactNode;
}

/** A row of a rail: its glyph, the line to the next one, and what it says. */
export function RailStepFrame({
  id,
  icon,
  isError = false,
  isBatched,
  isVisible,
  isLast,
  nextIsBatched,
  children,
}: RailStepFrameProps) {
  // An open batch (not batched) above its first call (batched) turns inwards, and the last row of
  // the batch above a plain step turns outwards. A closed batch gets a straight line, as hidden
  // rows don't count as next.
  const isTurning = !isLast && isBatched !== nextIsBatched;
  return (
    <li
      id={id}
      hidden={!isVisible}
      className={cn(
        "relative grid-cols-[24px_minmax(0,1fr)]",
        isVisible && "grid",
        !isLast && "mb-2",
        isBatched && "rail-batched ml-6",
      )}
    >
      <span data-slot="rail-glyph" className="flex h-[18px] items-center justify-center">
        <Icon
          key={isError ? "error" : icon}
          name={isError ? "IconCrossLarge" : icon}
          size={14}
          aria-label={isError ? "Failed" : undefined}
          className={cn("rail-glyph", isError ? "text-destructive" : "text-icon-stroke")}
        />
      </span>
      <div className="min-w-0 text-muted-foreground text-sm">{children}</div>
      {!isLast && (
        <span
          aria-hidden
          className={cn(
            "absolute top-5 left-3 w-px scale-x-50 bg-input",
            isTurning ? "bottom-0" : "-bottom-2",
          )}
        />
      )}
      {isTurning && <Turn isInwards={nextIsBatched} />}
    </li>
  );
}

/** Leads the line over to rows that stand further in or out. */
function Turn({ isInwards }: { readonly isInwards: boolean }) {
  // The curve is 24px wide like the indentation of batched rows, and 8px high like the gap below a
  // row.
  return (
    <svg
      aria-hidden
      viewBox="0 0 24 8"
      className={cn(
        "absolute top-full h-2 w-6 overflow-visible text-input",
        isInwards ? "left-3" : "-left-3",
      )}
    >
      <path
        d={isInwards ? "M0.5 0C0.5 6 24.5 2 24.5 8" : "M24.5 0C24.5 6 0.5 2 0.5 8"}
        fill="none"
        stroke="currentColor"
        strokeWidth={0.5}
      />
    </svg>
  );
}
