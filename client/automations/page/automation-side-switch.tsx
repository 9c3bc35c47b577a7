/*
 * Offers two segments, Setup and Chat, and reports the one picked. It keeps no state: the parent
 * holds the side and must pass the new one back for the switch to move.
 */
import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";

/**
 * These values are also those of the two items below, so a new side needs an item here too.
 */
export type AutomationSide = "automation" | "chat";

interface AutomationSideSwitchProps {
  readonly side: AutomationSide;
  readonly onSideChange: (side: AutomationSide) => void;
}

/** Turns between an automation and its chats where a window has room for one of them. */
export function AutomationSideSwitch({ side, onSideChange }: AutomationSideSwitchProps) {
  return (
    <SegmentedControl<AutomationSide>
      aria-label="Part of the automation"
      value={side}
      onValueChange={onSideChange}
      className="shrink-0"
    >
      <SegmentedControlItem
        value="automation"
        label="Setup"
        size="sm"
        labelClassName="text-xs"
        analyticsId="show-automation"
        analyticsCategory="automation-topbar"
      />
      <SegmentedControlItem
        value="chat"
        label="Chat"
        size="sm"
        labelClassName="text-xs"
        analyticsId="show-chat"
        analyticsCategory="automation-topbar"
      />
    </SegmentedControl>
  );
}
