import { cn } from "@/client/kit/cn";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { WarningDot } from "@/client/shell/sidebar/menu/sidebar-warning-badge";
import { NavigationRailIcon, type NavigationRailIconProps } from "./navigation-rail-icon";

/**
 * The link or button around an entry's face. Without a label the face is all of it; with one, the picture above the
 * label takes the highlights.
 */
export const RAIL_ENTRY_CLASSES =
  "group/rail-entry flex shrink-0 cursor-pointer select-none flex-col items-center rounded-md text-secondary-foreground outline-none hover:text-foreground";

interface NavigationRailItemProps {
  readonly icon: NavigationRailIconProps["icon"];
  readonly label: string;
  readonly active?: boolean;
  readonly filled?: boolean;
  /** Of an entry that opens a menu. */
  readonly highlightWhenOpen?: boolean;
  readonly tightLabel?: boolean;
  /** Something there needs somebody. */
  readonly hasWarning?: boolean;
}

/** The face of an entry of the rail: a picture, and its label while the user wants to see labels. */
export function NavigationRailItem({
  icon,
  label,
  active = false,
  filled = active,
  highlightWhenOpen = false,
  tightLabel = false,
  hasWarning = false,
}: NavigationRailItemProps) {
  const { showNavigationRailLabels } = useSidebar();
  return (
    <>
      <span
        className={cn(
          "relative flex items-center justify-center transition-colors group-hover/rail-entry:bg-accent",
          "group-focus-visible/rail-entry:-outline-offset-2 group-focus-visible/rail-entry:outline-2 group-focus-visible/rail-entry:outline-primary",
          showNavigationRailLabels ? "size-8 rounded-lg" : "size-10 rounded-md",
          highlightWhenOpen && "group-data-popup-open/rail-entry:bg-accent",
          active && "bg-accent-strong text-foreground group-hover/rail-entry:bg-accent-strong",
        )}
      >
        <NavigationRailIcon icon={icon} filled={filled} className="size-5" />
        {hasWarning && <WarningDot className="absolute top-1 right-1 size-2" />}
      </span>
      {showNavigationRailLabels && (
        <span
          aria-hidden
          className={cn(
            "w-15 truncate text-center font-medium text-[9.5px] leading-3",
            tightLabel && "tracking-tight",
            active && "text-foreground",
          )}
        >
          {label}
        </span>
      )}
    </>
  );
}
