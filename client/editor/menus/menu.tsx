/*
 * Builds a button that opens a popover with a column of items. The trigger is drawn here as a
 * toolbar button or taken whole from the caller, and its id labels the popup. Items close the
 * popover themselves, while the arrow keys are handled once for the whole list.
 */
import { type ReactElement, type ReactNode, useId, useRef } from "react";
import { cn } from "@/client/kit/cn";
import {
  Popover,
  PopoverContent,
  type PopoverContentProps,
  PopoverTrigger,
} from "@/client/kit/overlays/popover";
import { moveFocusInMenu } from "./move-focus";
import { Surface } from "./surface";
import { Toolbar } from "./toolbar";

const GAP_PX = 8;

export interface MenuProps extends Pick<PopoverContentProps, "side" | "align"> {
  /** The content of the button that opens the menu, or the element that opens it if `customTrigger` is set. */
  readonly trigger: ReactNode;
  /**
   * When set, trigger must be a single React element, as it is cast and rendered as it is;
   * triggerClassName and tooltip then have no effect.
   */
  readonly customTrigger?: boolean;
  readonly triggerClassName?: string | undefined;
  readonly tooltip?: string | undefined;
  /**
   * Left out, the popover keeps its own open state, and the tooltip isn't withheld while the menu
   * is open.
   */
  readonly isOpen?: boolean | undefined;
  readonly onOpenChange?: ((isOpen: boolean) => void) | undefined;
  readonly analyticsId?: string | undefined;
  readonly children: ReactNode;
}

/** A button of the editor's menus with a list of `MenuItem` that it opens. */
export function Menu({
  trigger,
  customTrigger = false,
  triggerClassName,
  tooltip,
  isOpen,
  onOpenChange,
  side = "bottom",
  align = "center",
  analyticsId,
  children,
}: MenuProps) {
  const triggerId = useId();
  // Takes the focus when the menu wasn't opened by keyboard. No item is focused then, so the first
  // ArrowDown goes to the first item and ArrowUp to the last.
  const popup = useRef<HTMLDivElement>(null);
  const button = customTrigger ? (
    (trigger as ReactElement)
  ) : (
    <Toolbar.Button className={triggerClassName} tooltip={tooltip && (isOpen ? "" : tooltip)}>
      {trigger}
    </Toolbar.Button>
  );
  return (
    <Popover open={isOpen} onOpenChange={onOpenChange && ((next) => onOpenChange(next))}>
      <PopoverTrigger
        id={triggerId}
        render={button}
        nativeButton={!customTrigger}
        analyticsId={analyticsId}
        analyticsCategory="canvas-editor"
      />
      <PopoverContent
        unstyled
        side={side}
        align={align}
        sideOffset={GAP_PX}
        aria-labelledby={triggerId}
        ref={popup}
        // Only the keyboard needs to see where it is.
        initialFocus={(openedBy) => openedBy === "keyboard" || popup.current}
        onKeyDown={moveFocusInMenu}
        render={
          <Surface
            className={cn(
              "flex max-h-80 min-w-60 flex-col gap-0.5 overflow-y-auto overscroll-contain p-2 outline-none",
              "transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0",
            )}
          >
            {children}
          </Surface>
        }
      />
    </Popover>
  );
}
