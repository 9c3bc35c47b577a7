import { Tooltip as BaseTooltip } from "@base-ui/react/tooltip";
import { type ReactNode, useState } from "react";
import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import { type MenuOpenStateOptions, useMenuOpenState } from "@/client/kit/menus/use-menu-open-state";
import type { PartProps } from "@/client/kit/part-props";
import { floatingMotionClasses } from "./floating-motion";
import { isFocusGivenBack } from "./given-back-focus";
import { requireSingleTooltipChild } from "./tooltip-child";

type Side = "top" | "bottom" | "left" | "right";
type Align = "start" | "center" | "end";

export interface TooltipProps
  extends Omit<BaseTooltip.Root.Props, keyof MenuOpenStateOptions | "children" | "disabled">,
    MenuOpenStateOptions {
  content?: ReactNode;
  /** Shown as key caps, beside the content or alone. */
  keyboardBinding?: ShortcutKeys | undefined;
  side?: Side;
  align?: Align;
  className?: string | undefined;
  /** False keeps the tooltip inside the layout around its trigger. */
  portal?: boolean;
  /** Keeps the tooltip's logic but shows nothing. */
  hidden?: boolean;
  disabled?: boolean;
  /** In place of the provider's delay, in milliseconds. */
  delay?: number;
  /** One element, which becomes the trigger itself. */
  children: ReactNode;
}

/** Names or explains the one element it wraps. Without anything to show it draws its child alone. */
export function Tooltip({ children, ...props }: TooltipProps) {
  const { content, keyboardBinding, disabled = false } = props;
  const isActive = !disabled && (hasContent(content) || keyboardBinding !== undefined);

  // A trigger that had a tooltip keeps its place in the tree while there is nothing to show: it would lose its
  // focus, and a menu its anchor, if it were drawn anew.
  const [wasActive, setWasActive] = useState(isActive);
  if (isActive && !wasActive) setWasActive(true);
  if (!isActive && !wasActive) return children;

  return (
    <ActiveTooltip {...props} disabled={!isActive}>
      {children}
    </ActiveTooltip>
  );
}

function ActiveTooltip({
  content,
  keyboardBinding,
  open,
  defaultOpen,
  onOpenChange,
  side = "bottom",
  align = "center",
  className,
  portal = true,
  hidden = false,
  delay,
  children,
  ...props
}: TooltipProps) {
  const state = useMenuOpenState({ open, defaultOpen, onOpenChange });
  const changeOpen = (next: boolean, details: BaseTooltip.Root.ChangeEventDetails) => {
    // Who pressed Escape in a menu would have to press it once more for the name of the menu's button.
    if (next && details.reason === "trigger-focus" && isFocusGivenBack()) details.cancel();
    else state.handleOpenChange(next);
  };
  return (
    <BaseTooltip.Root {...props} open={state.open} onOpenChange={changeOpen}>
      <BaseTooltip.Trigger delay={delay} render={requireSingleTooltipChild(children)} />
      <TooltipContent portal={portal} side={side} align={align} className={className} hidden={hidden}>
        {hasContent(content) && keyboardBinding ? (
          <span className="flex items-center gap-2">
            {content}
            <KeyboardShortcut binding={keyboardBinding} />
          </span>
        ) : (
          (content ?? <KeyboardShortcut binding={keyboardBinding} />)
        )}
      </TooltipContent>
    </BaseTooltip.Root>
  );
}

export interface TooltipContentProps extends PartProps<BaseTooltip.Popup.Props> {
  side?: Side;
  sideOffset?: number;
  align?: Align;
  alignOffset?: number;
  portal?: boolean;
}

/** The floating label. */
export function TooltipContent({
  side = "top",
  sideOffset = 4,
  align = "center",
  alignOffset,
  portal = true,
  className,
  ...props
}: TooltipContentProps) {
  const [place, setPlace] = useState<HTMLElement | null>(null);
  return (
    <>
      {!portal && <div ref={setPlace} className="absolute" />}
      <BaseTooltip.Portal data-slot="tooltip-portal" container={portal ? undefined : place}>
        <BaseTooltip.Positioner className="isolate z-80" {...{ side, sideOffset, align, alignOffset }}>
          <BaseTooltip.Popup
            data-slot="tooltip-content"
            {...props}
            className={cn(
              "w-max max-w-80 wrap-anywhere overflow-hidden rounded-md bg-popover px-2 py-1 text-foreground text-xs shadow-popover [--slide:4px]",
              floatingMotionClasses,
              className,
            )}
          />
        </BaseTooltip.Positioner>
      </BaseTooltip.Portal>
    </>
  );
}

function hasContent(content: ReactNode): boolean {
  return content !== undefined && content !== null && content !== false && content !== "";
}
