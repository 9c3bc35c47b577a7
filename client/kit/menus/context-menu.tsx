import { ContextMenu as BaseContextMenu } from "@base-ui/react/context-menu";
import { createContext, type ReactNode, useContext, useEffect, useState } from "react";
import { cn } from "@/client/kit/cn";
import { rememberMenuOpener } from "@/client/kit/overlays/dialog-opener";
import { usePopupFocus } from "@/client/kit/overlays/popup-focus";
import type { PartProps } from "@/client/kit/part-props";
import { guardMenuKeyDown } from "./menu-events";
import { menuPopupClasses, POSITIONER_CLASSES } from "./menu-styles";
import { type MenuOpenStateOptions, useMenuOpenState } from "./use-menu-open-state";

interface ContextMenuState {
  open: boolean;
  setIsTriggerDisabled: (disabled: boolean) => void;
}

const ContextMenuContext = createContext<ContextMenuState>({ open: false, setIsTriggerDisabled: () => {} });

/** True while the nearest context menu around the view is open. */
export function useContextMenuOpen(): boolean {
  return useContext(ContextMenuContext).open;
}

export interface ContextMenuProps
  extends Omit<BaseContextMenu.Root.Props, keyof MenuOpenStateOptions | "children">,
    MenuOpenStateOptions {
  children?: ReactNode;
}

/** A menu that opens from a secondary click or a long touch on a region. Draws no element of its own. */
export function ContextMenu({
  open,
  defaultOpen,
  onOpenChange,
  disabled = false,
  children,
  ...props
}: ContextMenuProps) {
  const state = useMenuOpenState({ open, defaultOpen, onOpenChange });
  const [isTriggerDisabled, setIsTriggerDisabled] = useState(false);
  return (
    <ContextMenuContext value={{ open: state.open, setIsTriggerDisabled }}>
      <BaseContextMenu.Root
        {...props}
        disabled={disabled || isTriggerDisabled}
        open={state.open}
        onOpenChange={(next) => state.handleOpenChange(next)}
      >
        {children}
      </BaseContextMenu.Root>
    </ContextMenuContext>
  );
}

export interface ContextMenuTriggerProps extends PartProps<BaseContextMenu.Trigger.Props> {
  /** Leaves the click to the platform's own menu. */
  disabled?: boolean;
}

/** The region that opens the menu: a `div`, or the element given as `render`. */
export function ContextMenuTrigger({ disabled = false, ...props }: ContextMenuTriggerProps) {
  // Only the headless root can be disabled; its trigger would keep the platform's menu away.
  const { setIsTriggerDisabled } = useContext(ContextMenuContext);
  useEffect(() => {
    if (!disabled) return;
    setIsTriggerDisabled(true);
    return () => setIsTriggerDisabled(false);
  }, [disabled, setIsTriggerDisabled]);

  return <BaseContextMenu.Trigger data-slot="context-menu-trigger" {...props} />;
}

type Placement = Pick<BaseContextMenu.Positioner.Props, "side" | "sideOffset" | "align" | "alignOffset">;

export interface ContextMenuContentProps extends PartProps<BaseContextMenu.Popup.Props>, Placement {}

/** The popup of a context menu. */
export function ContextMenuContent(props: ContextMenuContentProps) {
  // Lists have a menu for every row; a row whose menu was never opened pays nothing for it.
  const isOpen = useContextMenuOpen();
  const [wasOpened, setWasOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setWasOpened(true);
  if (!wasOpened) return null;
  return <ContextMenuPopup data-slot="context-menu-content" {...props} />;
}

/** The popup of a submenu. */
export function ContextMenuSubContent(props: ContextMenuContentProps) {
  return <ContextMenuPopup data-slot="context-menu-sub-content" {...props} />;
}

function ContextMenuPopup({
  side,
  sideOffset,
  align,
  alignOffset,
  className,
  onKeyDown,
  finalFocus,
  ref,
  ...props
}: ContextMenuContentProps) {
  const focus = usePopupFocus({ ref, finalFocus });
  return (
    <ContextMenuPortal>
      <BaseContextMenu.Positioner
        className={POSITIONER_CLASSES}
        {...{ side, sideOffset, align, alignOffset }}
      >
        <BaseContextMenu.Popup
          {...props}
          {...focus}
          onFocusCapture={rememberMenuOpener}
          className={cn(menuPopupClasses, "min-w-32", className)}
          onKeyDown={guardMenuKeyDown(onKeyDown)}
        />
      </BaseContextMenu.Positioner>
    </ContextMenuPortal>
  );
}

/** Where context popups are drawn; they stay in the page, hidden, once they were opened. */
export function ContextMenuPortal(props: Omit<BaseContextMenu.Portal.Props, "keepMounted">) {
  return <BaseContextMenu.Portal {...props} keepMounted />;
}

/** A menu inside a context menu. */
export const ContextMenuSub = BaseContextMenu.SubmenuRoot;
