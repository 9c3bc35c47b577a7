/*
 * Offers the two sides as a segmented control that keeps no state: the current side comes in as a
 * prop and a choice goes out through onSideChange, so the caller decides what is marked.
 */
import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";

/**
 * The items below are written out by hand, so a further side needs an item of its own there.
 */
export type CanvasSide = "document" | "chat";

interface CanvasSideSwitchProps {
  readonly side: CanvasSide;
  readonly onSideChange: (side: CanvasSide) => void;
}

/** Turns between a canvas's text and its chats where a window has room for one of them. */
export function CanvasSideSwitch({ side, onSideChange }: CanvasSideSwitchProps) {
  return (
    <SegmentedControl<CanvasSide>
      aria-label="Part of the canvas"
      value={side}
      onValueChange={onSideChange}
      className="shrink-0"
    >
      <SegmentedControlItem
        value="document"
        label="Document"
        size="sm"
        labelClassName="text-xs"
        analyticsId="show-document"
        analyticsCategory="canvas"
      />
      <SegmentedControlItem
        value="chat"
        label="Chat"
        size="sm"
        labelClassName="text-xs"
        analyticsId="show-chat"
        analyticsCategory="canvas"
      />
    </SegmentedControl>
  );
}
