/*
 * Draws one entry of the share menu as a plain button in a popover, or as a menu item in a
 * dropdown or context menu. Menu items close their menu through closeOnClick, whereas a popover
 * button has to call onClose itself.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import type { ShareMenuType } from "./share-menu-section";

interface ShareMenuActionProps {
  readonly type: ShareMenuType;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
  readonly icon: IconName;
  /** For what opens a dialog that is drawn inside the menu. */
  readonly keepMenuOpen?: boolean;
  /** Closes the popover. */
  readonly onClose?: (() => void) | undefined;
  readonly onSelect: () => void;
  readonly children: ReactNode;
}

/** An entry of the share menu, as its container draws them. */
export function ShareMenuAction({
  type,
  icon,
  keepMenuOpen = false,
  onClose,
  onSelect,
  children,
  ...analytics
}: ShareMenuActionProps) {
  const content = (
    <>
      <Icon name={icon} />
      {children}
    </>
  );
  if (type === "popover") {
    // Closes first and acts second, so that whatever onSelect opens comes after the popover has
    // been told to close. keepMenuOpen plays no part here.
    const close = () => {
      onClose?.();
      onSelect();
    };
    return (
      <Button {...analytics} variant="ghost" size="compact" className="w-full justify-start" onClick={close}>
        {content}
      </Button>
    );
  }
  // Both item kinds take the same props, so only the component differs; onClose is not used for
  // them.
  const Item = type === "dropdown" ? DropdownMenuItem : ContextMenuItem;
  return (
    <Item {...analytics} closeOnClick={!keepMenuOpen} onClick={onSelect}>
      {content}
    </Item>
  );
}
