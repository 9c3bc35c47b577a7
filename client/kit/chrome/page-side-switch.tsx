import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";

interface PageSideSwitchProps<Side extends string> {
  /** What each side is called, in their order. */
  readonly sides: Readonly<Record<Side, string>>;
  readonly side: Side;
  readonly onSideChange: (side: Side) => void;
  readonly "aria-label": string;
  readonly analyticsCategory: string;
}

/** Turns between the sides of a page, such as a document and its chats, where a window has room for one of them. */
export function PageSideSwitch<Side extends string>({
  sides,
  side,
  onSideChange,
  "aria-label": label,
  analyticsCategory,
}: PageSideSwitchProps<Side>) {
  return (
    <SegmentedControl<Side> aria-label={label} value={side} onValueChange={onSideChange} className="shrink-0">
      {Object.entries<string>(sides).map(([value, name]) => (
        <SegmentedControlItem
          key={value}
          value={value}
          label={name}
          size="sm"
          labelClassName="text-xs"
          analyticsId={`show-${value}`}
          analyticsCategory={analyticsCategory}
        />
      ))}
    </SegmentedControl>
  );
}
