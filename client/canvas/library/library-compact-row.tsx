/*
 * Draws an item as a single line whose costlier parts, the scrolling name and the menu, exist only
 * near the viewport. Farther away a plain truncated name stands in, so a long list stays light.
 * The row's height is fixed, so swapping these parts doesn't move the lines below.
 */
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { MarqueeText } from "@/client/kit/basics/marquee-text";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { LibraryItemControl } from "./library-item-control";
import { LibraryItemActions, type LibraryItemProps } from "./library-item-menu";
import { OutsideMark } from "./outside-mark";

/** The name gives way to the menu's button only while that is seen. */
const ROOM_FOR_MENU =
  "group-focus-within:pr-7 group-hover:pr-7 group-has-data-popup-open:pr-7 pointer-coarse:pr-7";

interface LibraryCompactRowProps extends LibraryItemProps {
  /**
   * Marks the row by background and by `aria-current`, which is left out entirely when false.
   */
  readonly isActive: boolean;
}

/** One line beside the text of a canvas. */
export function LibraryCompactRow({ item, menu, onSelect, isActive }: LibraryCompactRowProps) {
  const { containerRef, isNearViewport } = useNearViewport<HTMLLIElement>();
  // Repeats the condition under which `LibraryItemActions` renders, and the two must change
  // together. An item of kind "canvas" gets no button even when `menu` is given, so its name keeps
  // the full width on hover.
  const hasMenu = menu !== undefined && item.kind === "attachment";
  // `group` lets the name's padding answer to hover and focus anywhere in the row.
  // `data-library-item` is what the scrolling name looks for as its hover target, so the attribute
  // can't be dropped.
  return (
    <li
      ref={containerRef}
      data-library-item
      className={cn(
        "group relative flex h-7 items-center rounded-md [content-visibility:auto] hover:bg-accent has-data-popup-open:bg-accent",
        isActive && "bg-accent",
      )}
    >
      <Tooltip content={item.subtitle} side="top">
        <LibraryItemControl
          item={item}
          onSelect={onSelect}
          aria-current={isActive || undefined}
          className={cn(
            "flex h-full min-w-0 flex-1 items-center gap-2 rounded-md px-2 font-normal text-sm focus-visible:-outline-offset-2",
            hasMenu && ROOM_FOR_MENU,
          )}
        >
          <span className="flex size-4 shrink-0 items-center justify-center text-icon-stroke">
            {item.icon}
          </span>
          {isNearViewport ? (
            <MarqueeText
              text={item.label}
              hoverTargetSelector="[data-library-item]"
              className="posthog-sensitive"
            />
          ) : (
            <span className="posthog-sensitive min-w-0 flex-1 truncate">{item.label}</span>
          )}
          {item.externalUrl && <OutsideMark />}
        </LibraryItemControl>
      </Tooltip>
      {isNearViewport && (
        <LibraryItemActions
          item={item}
          menu={menu}
          onSelect={onSelect}
          className="absolute right-0.5 focus-visible:-outline-offset-2"
        />
      )}
    </li>
  );
}
