/*
 * Builds dropdown menus from Base UI's headless parts, adding open state, focus return, styles,
 * placement defaults and click analytics. The root settles whether the menu is open and shares
 * that through a context, along with a way to close it and a finder for the trigger that opened
 * it. Items call the close, and the popup hands the finder to its focus handling, so both belong
 * inside a root. Popups of menus and submenus alike pass their key presses through
 * `guardMenuKeyDown`.
 */
import { Menu } from "@base-ui/react/menu";
import { createContext, type ReactNode, type RefObject, useContext, useState } from "react";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { type FindOpener, useDialogOpener } from "@/client/kit/overlays/dialog-opener";
import { usePopupFocus } from "@/client/kit/overlays/popup-focus";
import type { PartProps } from "@/client/kit/part-props";
import { resolveNativeButton } from "@/client/kit/resolve-native-button";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { triggerCaptureHandlers } from "./disabled-trigger";
import { guardMenuKeyDown } from "./menu-events";
import { menuPopupClasses, POSITIONER_CLASSES } from "./menu-styles";
import { type MenuOpenStateOptions, useMenuOpenState } from "./use-menu-open-state";

/**
 * `close` takes the same path as a change that Base UI asks for, so the owner's `onOpenChange`
 * hears of it. When the owner controls `open`, it is only a request.
 */
interface DropdownMenuState {
  open: boolean;
  close: () => void;
  findTrigger?: RefObject<FindOpener>;
}

/**
 * Without a root around it, a reader sees a closed menu, and closing does nothing instead of
 * throwing.
 */
export const DropdownMenuContext = createContext<DropdownMenuState>({ open: false, close: () => {} });

/** True while the nearest dropdown menu around the view is open. */
export function useDropdownMenuOpen(): boolean {
  // A submenu provides no context of its own, so inside one this still answers for the
  // `DropdownMenu` around it.
  return useContext(DropdownMenuContext).open;
}

/**
 * The open-state props replace Base UI's own: `onOpenChange` gets just the boolean, without the
 * change details.
 */
export interface DropdownMenuProps
  extends Omit<Menu.Root.Props, keyof MenuOpenStateOptions | "children">,
    MenuOpenStateOptions {
  children?: ReactNode;
}

/** A menu that opens from a button. Draws no element of its own. */
export function DropdownMenu({ open, defaultOpen, onOpenChange, children, ...props }: DropdownMenuProps) {
  const state = useMenuOpenState({ open, defaultOpen, onOpenChange });
  const [findTrigger, rememberTrigger] = useDialogOpener(open);
  const handleOpenChange = (next: boolean, { trigger }: Menu.Root.ChangeEventDetails) => {
    // Remembered on opening only, so that a request to close can't replace the trigger that focus
    // should return to.
    if (next) rememberTrigger(trigger);
    state.handleOpenChange(next);
  };
  // `state.open` is a definite boolean, so Base UI's root is controlled even when the owner leaves
  // `open` out. `defaultOpen` is used up by `useMenuOpenState` and must not be passed on as well.
  return (
    <DropdownMenuContext
      value={{ open: state.open, close: () => state.handleOpenChange(false), findTrigger }}
    >
      <Menu.Root {...props} open={state.open} onOpenChange={handleOpenChange}>
        {children}
      </Menu.Root>
    </DropdownMenuContext>
  );
}

export interface DropdownMenuTriggerProps
  extends PartProps<Menu.Trigger.Props>,
    ButtonVariantProps,
    AnalyticsProps {}

/** The button that opens the menu, or the element given as `render`. */
export function DropdownMenuTrigger({
  variant = "ghost",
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
}: DropdownMenuTriggerProps) {
  // The caller's handler is left out while disabled, in addition to the capture handlers that
  // swallow the click earlier.
  const handleClick = useAnalyticsClick({
    analyticsId,
    analyticsCategory,
    onClick: disabled ? undefined : onClick,
  });
  // The capture handlers are taken out of `props` above so that a disabled trigger can replace
  // them. An element given as `render` keeps its own look: it gets no button classes, only the
  // pointer rule and `className`.
  return (
    <Menu.Trigger
      {...props}
      {...triggerCaptureHandlers(disabled, { onPointerDownCapture, onClickCapture, onKeyDownCapture })}
      disabled={disabled}
      render={render}
      nativeButton={resolveNativeButton(render, nativeButton)}
      // A disabled button that let the pointer through would hand its clicks to what lies under it.
      className={cn(!render && buttonVariants({ variant, size }), "disabled:pointer-events-auto", className)}
      onClick={handleClick}
    />
  );
}
DropdownMenuTrigger.displayName = "DropdownMenuTrigger";

/** Keeps a popup on the side it was given, even where it leaves the window. */
export const pinnedCollisionAvoidance = {
  side: "none",
  align: "none",
  fallbackAxisSide: "none",
} as const satisfies Menu.Positioner.Props["collisionAvoidance"];

/**
 * Props that belong to the positioner, not the popup. The content parts pick them out by name so
 * that they don't end up in the popup's props.
 */
type Placement = Pick<
  Menu.Positioner.Props,
  | "side"
  | "sideOffset"
  | "align"
  | "alignOffset"
  | "arrowPadding"
  | "collisionBoundary"
  | "collisionPadding"
  | "collisionAvoidance"
>;

export interface DropdownMenuContentProps extends PartProps<Menu.Popup.Props>, Placement {
  /**
   * Only chooses the default of `collisionAvoidance`; when that is given, this has no effect.
   */
  avoidCollisions?: boolean;
  /** False places the popup where this part stands, inside the layout around it. */
  portal?: boolean;
  /**
   * Ignored when `portal` is false, since the popup then goes into the part's own placeholder.
   */
  container?: Menu.Portal.Props["container"];
  keepMounted?: boolean;
}

/** The popup of a dropdown menu, at least as wide as its trigger. */
export function DropdownMenuContent({
  side,
  sideOffset = 4,
  align,
  alignOffset,
  arrowPadding,
  collisionBoundary,
  collisionPadding = 8,
  avoidCollisions = true,
  collisionAvoidance = avoidCollisions ? undefined : pinnedCollisionAvoidance,
  portal = true,
  container,
  keepMounted = false,
  className,
  onKeyDown,
  finalFocus,
  ref,
  ...props
}: DropdownMenuContentProps) {
  const { findTrigger } = useContext(DropdownMenuContext);
  // Takes over the caller's `ref` and `finalFocus`; its result is spread after `props` on the
  // popup, so it wins.
  const focus = usePopupFocus({ ref, finalFocus, findTrigger });
  // State, not a plain ref: when the placeholder mounts, setting it renders the part again, and
  // the portal then gets the element as its container.
  const [place, setPlace] = useState<HTMLElement | null>(null);
  return (
    <>
      {!portal && <div ref={setPlace} />}
      <DropdownMenuPortal keepMounted={keepMounted} container={portal ? container : place}>
        <Menu.Positioner
          className={POSITIONER_CLASSES}
          {...{ side, sideOffset, align, alignOffset, arrowPadding }}
          {...{ collisionBoundary, collisionPadding, collisionAvoidance }}
        >
          <Menu.Popup
            {...props}
            {...focus}
            className={cn(menuPopupClasses, "min-w-(--anchor-width)", className)}
            onKeyDown={guardMenuKeyDown(onKeyDown)}
          />
        </Menu.Positioner>
      </DropdownMenuPortal>
    </>
  );
}
DropdownMenuContent.displayName = "DropdownMenuContent";

/** Where dropdown popups are drawn: the document's body, or `container`. */
export function DropdownMenuPortal({ keepMounted = false, ...props }: Menu.Portal.Props) {
  return <Menu.Portal keepMounted={keepMounted} {...props} />;
}

/** A menu inside a menu. */
export const DropdownMenuSub = Menu.SubmenuRoot;

/**
 * Has no `portal`, `container` or `keepMounted`: a submenu's popup is drawn in the default place.
 */
export interface DropdownMenuSubContentProps extends PartProps<Menu.Popup.Props>, Placement {}

/** The popup of a submenu. */
export function DropdownMenuSubContent({
  side,
  sideOffset,
  align,
  alignOffset,
  arrowPadding,
  collisionBoundary,
  collisionPadding = 8,
  collisionAvoidance,
  className,
  onKeyDown,
  ...props
}: DropdownMenuSubContentProps) {
  // Items in here read the outer menu's context, so picking one closes the whole menu, not just
  // the submenu. Unlike the main popup, this one takes no minimum width from its anchor.
  return (
    <DropdownMenuPortal>
      <Menu.Positioner
        className={POSITIONER_CLASSES}
        {...{ side, sideOffset, align, alignOffset, arrowPadding }}
        {...{ collisionBoundary, collisionPadding, collisionAvoidance }}
      >
        <Menu.Popup
          {...props}
          className={cn(menuPopupClasses, className)}
          onKeyDown={guardMenuKeyDown(onKeyDown)}
        />
      </Menu.Positioner>
    </DropdownMenuPortal>
  );
}
DropdownMenuSubContent.displayName = "DropdownMenuSubContent";
