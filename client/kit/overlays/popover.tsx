import { Popover as BasePopover } from "@base-ui/react/popover";
import {
  type ComponentProps,
  cloneElement,
  createContext,
  isValidElement,
  type ReactElement,
  type Ref,
  type RefObject,
  type TouchEvent,
  use,
  useRef,
  useState,
  type WheelEvent,
} from "react";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { triggerCaptureHandlers } from "@/client/kit/menus/disabled-trigger";
import { mergeRefs } from "@/client/kit/merge-refs";
import type { PartProps } from "@/client/kit/part-props";
import { resolveNativeButton } from "@/client/kit/resolve-native-button";
import { floatingMotionClasses } from "@/client/kit/tooltips/floating-motion";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { type FindOpener, useDialogOpener } from "./dialog-opener";
import { ignoreWhileClosing } from "./ignore-while-closing";
import { popoverInitialFocus } from "./popover-initial-focus";
import { usePopupFocus } from "./popup-focus";

interface PopoverPlace {
  anchor: Element | null;
  setAnchor: (anchor: Element | null) => void;
  /** Of the trigger that opened the panel, which is named after it. */
  triggerId: string | undefined;
  findTrigger: RefObject<FindOpener>;
}

const PopoverPlaceContext = createContext<PopoverPlace | undefined>(undefined);

/** True in what already floats above dialogs, as menus in documents do: popovers opened there lie above it, too. */
export const AboveDialogsContext = createContext(false);

/** A floating panel with its trigger. Draws no element of its own. */
export function Popover<Payload>({ onOpenChange, ...props }: BasePopover.Root.Props<Payload>) {
  const [anchor, setAnchor] = useState<Element | null>(null);
  const [triggerId, setTriggerId] = useState<string>();
  const [findTrigger, rememberTrigger] = useDialogOpener(props.open);
  const handleOpenChange = (open: boolean, details: BasePopover.Root.ChangeEventDetails) => {
    if (open) {
      setTriggerId(details.trigger?.id);
      rememberTrigger(details.trigger);
    }
    onOpenChange?.(open, details);
  };
  return (
    <PopoverPlaceContext value={{ anchor, setAnchor, triggerId, findTrigger }}>
      <BasePopover.Root {...props} onOpenChange={handleOpenChange} />
    </PopoverPlaceContext>
  );
}

export interface PopoverTriggerProps
  extends PartProps<BasePopover.Trigger.Props>,
    ButtonVariantProps,
    AnalyticsProps {}

/** The button that opens the popover, or the element given as `render`. */
export function PopoverTrigger({
  variant = "base",
  size = "sm",
  className,
  disabled = false,
  render,
  nativeButton,
  analyticsId,
  analyticsCategory,
  onClick,
  onPointerDownCapture,
  onClickCapture,
  onKeyDownCapture,
  ...props
}: PopoverTriggerProps) {
  const handleClick = useAnalyticsClick({
    analyticsId,
    analyticsCategory,
    onClick: disabled ? undefined : onClick,
  });
  return (
    <BasePopover.Trigger
      data-slot="popover-trigger"
      {...props}
      {...triggerCaptureHandlers(disabled, { onPointerDownCapture, onClickCapture, onKeyDownCapture })}
      disabled={disabled}
      render={render}
      nativeButton={resolveNativeButton(render, nativeButton)}
      className={cn(!render && buttonVariants({ variant, size }), className)}
      onClick={handleClick}
    />
  );
}
PopoverTrigger.displayName = "PopoverTrigger";

export interface PopoverAnchorProps extends ComponentProps<"div"> {
  /** Becomes the anchor as it is; the other properties are left aside. */
  render?: ReactElement<{ ref?: Ref<Element> }>;
}

/** The element beside which the popover opens, when that isn't its trigger. */
export function PopoverAnchor({ render, ref, ...props }: PopoverAnchorProps) {
  const slot = use(PopoverPlaceContext);
  if (!slot) throw new Error("PopoverAnchor must be used within Popover");
  if (render) return cloneElement(render, { ref: mergeRefs(slot.setAnchor, render.props.ref) });
  return <div data-slot="popover-anchor" {...props} ref={mergeRefs<HTMLDivElement>(slot.setAnchor, ref)} />;
}

type Placement = Pick<
  BasePopover.Positioner.Props,
  "side" | "sideOffset" | "align" | "alignOffset" | "anchor" | "positionMethod"
>;

export interface PopoverContentProps extends PartProps<BasePopover.Popup.Props>, Placement {
  /** Leaves out the panel's look, not its behaviour. */
  unstyled?: boolean;
}

/** The floating panel. An element given as `render` becomes the panel and brings its own content. */
export function PopoverContent({
  side = "bottom",
  sideOffset = 4,
  align = "center",
  alignOffset,
  anchor,
  positionMethod,
  unstyled = false,
  className,
  render,
  children,
  initialFocus,
  finalFocus,
  ref,
  onWheel,
  onTouchMove,
  ...props
}: PopoverContentProps) {
  const slot = use(PopoverPlaceContext);
  const isAboveDialogs = use(AboveDialogsContext);
  const popup = useRef<HTMLDivElement>(null);
  const focus = usePopupFocus({
    ref: mergeRefs(popup, ref),
    finalFocus,
    findTrigger: slot?.findTrigger,
  });
  const panel = isValidElement<{ className?: string }>(render) ? render : undefined;
  return (
    <BasePopover.Portal>
      <BasePopover.Positioner
        className={cn("isolate", isAboveDialogs ? "z-60" : "z-50")}
        anchor={anchor ?? slot?.anchor ?? undefined}
        {...{ side, sideOffset, align, alignOffset, positionMethod }}
      >
        <BasePopover.Popup
          data-slot="popover-content"
          aria-labelledby={props["aria-label"] ? undefined : slot?.triggerId}
          {...props}
          {...focus}
          onClickCapture={ignoreWhileClosing}
          render={panel ? cloneElement(panel, { className: undefined }) : render}
          className={cn(!unstyled && popoverClasses, className, panel?.props.className)}
          initialFocus={initialFocus ?? ((openedBy) => popoverInitialFocus(openedBy, popup.current))}
          // Views around the trigger that zoom or pan must not do so while somebody scrolls in the panel.
          onWheel={(event: WheelEvent<HTMLDivElement>) => {
            event.stopPropagation();
            onWheel?.(event as never);
          }}
          onTouchMove={(event: TouchEvent<HTMLDivElement>) => {
            event.stopPropagation();
            onTouchMove?.(event as never);
          }}
        >
          {panel ? undefined : children}
        </BasePopover.Popup>
      </BasePopover.Positioner>
    </BasePopover.Portal>
  );
}
PopoverContent.displayName = "PopoverContent";

const popoverClasses = [
  "w-72 rounded-lg bg-popover p-4 text-foreground text-sm shadow-popover outline-none [--slide:4px]",
  floatingMotionClasses,
];
