/*
 * Draws a two-part control for choosing between the grid and the list. The chosen view comes from
 * the parent and goes back to it through onChange, so nothing changes until the parent passes the
 * new value in.
 */
import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type LibraryView, normalizeLibraryView } from "./library-sections";

/**
 * The values have to be those of LibraryView. The titles serve twice, as tooltip and as hidden
 * text for screen readers, since the items show icons alone.
 */
const VIEWS = [
  { value: "grid", title: "Grid view", icon: "IconAppstore" },
  { value: "list", title: "List view", icon: "IconBulletList" },
] as const;

interface LibraryViewSwitchProps {
  readonly view: LibraryView;
  readonly onChange: (view: LibraryView) => void;
}

/** Switches the library between cards and rows. */
export function LibraryViewSwitch({ view, onChange }: LibraryViewSwitchProps) {
  return (
    <SegmentedControl
      aria-label="Library view"
      value={view}
      onValueChange={(value) => onChange(normalizeLibraryView(value))}
    >
      {VIEWS.map(({ value, title, icon }) => (
        <Tooltip key={value} content={title}>
          <SegmentedControlItem
            value={value}
            size="iconSm"
            analyticsId={`canvas-library-view-${value}`}
            analyticsCategory="canvas-library"
            label={
              <>
                <Icon name={icon} size={14} />
                <span className="sr-only">{title}</span>
              </>
            }
          />
        </Tooltip>
      ))}
    </SegmentedControl>
  );
}
