import { Menu } from "@base-ui/react/menu";
import { use } from "react";
import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { ShortcutHint } from "@/client/kit/keys/shortcut-hint";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { DropdownMenuContext } from "./dropdown-menu";
import { menuItemProps, runHandlersTrackingPrevent } from "./menu-events";
import {
  MENU_LABEL_CLASSES,
  MENU_SEPARATOR_CLASSES,
  type MenuItemVariant,
  menuItemVariants,
  SUB_TRIGGER_CLASSES,
} from "./menu-styles";

type ItemClick = NonNullable<Menu.Item.Props["onClick"]>;

interface ClosingOptions {
  /** False keeps the menu open after a click; so does a handler that prevents the event's default. */
  closeOnClick?: boolean | undefined;
  onClick?: ItemClick | undefined;
  /** Runs after `onClick`. */
  onSelect?: ItemClick | undefined;
}

interface ItemOptions extends ClosingOptions {
  /** What typing finds the item by, when that isn't its text. */
  textValue?: string;
}

type ItemProps<Props> = Omit<PartProps<Props>, keyof ItemOptions | "label"> & ItemOptions;

/** The headless part closes a menu whatever the handlers say, so its own rule is off and this one decides. */
function useItemClick({ closeOnClick = true, onClick, onSelect }: ClosingOptions): ItemClick {
  const { close } = use(DropdownMenuContext);
  return (event) => {
    const isPrevented = runHandlersTrackingPrevent(event, [onClick, onSelect]);
    if (closeOnClick && !isPrevented) close();
  };
}

export interface DropdownMenuItemProps extends ItemProps<Menu.Item.Props>, AnalyticsProps {
  variant?: MenuItemVariant;
  inset?: boolean;
  keyboardBinding?: ShortcutKeys | undefined;
}

/** A row that does something. An element given as `render` brings its own content. */
export function DropdownMenuItem({
  variant,
  inset,
  keyboardBinding,
  closeOnClick,
  onClick,
  onSelect,
  textValue,
  analyticsId,
  analyticsCategory,
  className,
  render,
  children,
  ...props
}: DropdownMenuItemProps) {
  const act = useItemClick({ closeOnClick, onClick, onSelect });
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick: act });
  return (
    <Menu.Item
      {...menuItemProps(props)}
      render={render}
      label={textValue}
      closeOnClick={false}
      className={cn(menuItemVariants({ variant, inset }), "min-w-44", className)}
      onClick={handleClick}
    >
      {render ? undefined : (
        <>
          {children}
          {keyboardBinding && <ShortcutHint binding={keyboardBinding} />}
        </>
      )}
    </Menu.Item>
  );
}
DropdownMenuItem.displayName = "DropdownMenuItem";

export interface DropdownMenuCheckboxItemProps extends ItemProps<Menu.CheckboxItem.Props>, AnalyticsProps {}

/** A row that switches something on and off; a check mark stands at its end while it is on. */
export function DropdownMenuCheckboxItem({
  closeOnClick,
  onClick,
  onSelect,
  textValue,
  analyticsId,
  analyticsCategory,
  className,
  children,
  ...props
}: DropdownMenuCheckboxItemProps) {
  const act = useItemClick({ closeOnClick, onClick, onSelect });
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick: act });
  return (
    <Menu.CheckboxItem
      {...menuItemProps(props)}
      label={textValue}
      closeOnClick={false}
      className={cn(menuItemVariants(), className)}
      onClick={handleClick}
    >
      {children}
      <span className="ml-auto size-4 shrink-0">
        <Menu.CheckboxItemIndicator>
          <Icon name="IconCheckmark2Small" />
        </Menu.CheckboxItemIndicator>
      </span>
    </Menu.CheckboxItem>
  );
}
DropdownMenuCheckboxItem.displayName = "DropdownMenuCheckboxItem";

/** Rows of which one is selected. */
export const DropdownMenuRadioGroup = Menu.RadioGroup;

/** One choice of a radio group; a check mark stands at its end while it is selected. */
export function DropdownMenuRadioItem({
  closeOnClick,
  onClick,
  onSelect,
  textValue,
  analyticsId,
  analyticsCategory,
  className,
  children,
  ...props
}: ItemProps<Menu.RadioItem.Props> & AnalyticsProps) {
  const act = useItemClick({ closeOnClick, onClick, onSelect });
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick: act });
  return (
    <Menu.RadioItem
      {...menuItemProps(props)}
      label={textValue}
      closeOnClick={false}
      className={cn(menuItemVariants(), className)}
      onClick={handleClick}
    >
      {children}
      <span className="ml-auto size-4 shrink-0">
        <Menu.RadioItemIndicator>
          <Icon name="IconCheckmark2Small" />
        </Menu.RadioItemIndicator>
      </span>
    </Menu.RadioItem>
  );
}
DropdownMenuRadioItem.displayName = "DropdownMenuRadioItem";

export interface DropdownMenuSubTriggerProps extends PartProps<Menu.SubmenuTrigger.Props> {
  inset?: boolean;
}

/** The row that opens a submenu. */
export function DropdownMenuSubTrigger({
  inset,
  className,
  children,
  ...props
}: DropdownMenuSubTriggerProps) {
  return (
    <Menu.SubmenuTrigger
      {...props}
      className={cn(menuItemVariants({ inset }), SUB_TRIGGER_CLASSES, className)}
    >
      {children}
      <Icon name="IconChevronRight" size={12} className="ml-auto" />
    </Menu.SubmenuTrigger>
  );
}
DropdownMenuSubTrigger.displayName = "DropdownMenuSubTrigger";

/** The rows of a menu whose popup holds other controls beside them. */
export function DropdownMenuList({ className, ...props }: PartProps<Menu.List.Props>) {
  return <Menu.List {...props} className={cn("outline-none", className)} />;
}

export const DropdownMenuGroup = Menu.Group;

/** A small heading between rows. */
export function DropdownMenuLabel({ className, ...props }: PartProps<Menu.GroupLabel.Props>) {
  return (
    <Menu.Group>
      <Menu.GroupLabel {...props} className={cn(MENU_LABEL_CLASSES, className)} />
    </Menu.Group>
  );
}
DropdownMenuLabel.displayName = "DropdownMenuLabel";

export function DropdownMenuSeparator({ className, ...props }: PartProps<Menu.Separator.Props>) {
  return <Menu.Separator {...props} className={cn(MENU_SEPARATOR_CLASSES, className)} />;
}
