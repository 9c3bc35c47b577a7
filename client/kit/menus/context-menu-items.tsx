/*
 * The rows that fill a context menu, each a Base UI part with the shared menu styles and a
 * `data-slot` name. Rows that act, switch or choose pass their props through `menuItemProps`
 * first; the submenu trigger, group, label and separator hand theirs on directly. Class names are
 * merged after the spread, so a caller adds to the styles instead of replacing them.
 */
import { ContextMenu as BaseContextMenu } from "@base-ui/react/context-menu";
import type { ShortcutKeys } from "@/client/core/shortcuts/bindings";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { ShortcutHint } from "@/client/kit/keys/shortcut-hint";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { menuItemProps } from "./menu-events";
import {
  MENU_LABEL_CLASSES,
  MENU_SEPARATOR_CLASSES,
  type MenuItemVariant,
  menuItemVariants,
  SUB_TRIGGER_CLASSES,
} from "./menu-styles";

interface InsetProps {
  /** Lines the row up with rows that have a check mark before their text. */
  inset?: boolean | undefined;
}

/**
 * The analytics fields and `keyboardBinding` are taken out before the remaining props go to the
 * element.
 */
export interface ContextMenuItemProps
  extends PartProps<BaseContextMenu.Item.Props>,
    InsetProps,
    AnalyticsProps {
  variant?: MenuItemVariant;
  keyboardBinding?: ShortcutKeys | undefined;
}

/** A row that does something. An element given as `render` brings its own content. */
export function ContextMenuItem({
  variant = "default",
  inset,
  keyboardBinding,
  onClick,
  analyticsId,
  analyticsCategory,
  className,
  render,
  children,
  ...props
}: ContextMenuItemProps) {
  // The caller's `onClick` was taken out of the props, so it reaches the row only through this
  // handler.
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  // The order of props counts: the data attributes stand before the spread and can be replaced by
  // it, while `render`, `className` and `onClick` stand after it and can't. With `render` given,
  // `children` and `keyboardBinding` aren't drawn, since passing children here would override
  // those of the given element.
  return (
    <BaseContextMenu.Item
      data-slot="context-menu-item"
      data-variant={variant}
      data-inset={inset}
      {...menuItemProps(props)}
      render={render}
      className={cn(menuItemVariants({ variant, inset }), className)}
      onClick={handleClick}
    >
      {render ? undefined : (
        <>
          {children}
          {keyboardBinding && <ShortcutHint binding={keyboardBinding} />}
        </>
      )}
    </BaseContextMenu.Item>
  );
}
ContextMenuItem.displayName = "ContextMenuItem";

/** A row that switches something on and off; a check mark stands before its text while it is on. */
export function ContextMenuCheckboxItem({
  className,
  children,
  ...props
}: PartProps<BaseContextMenu.CheckboxItem.Props>) {
  // The inset is fixed, because the check mark is placed absolutely in that room at the left. The
  // text therefore doesn't move when Base UI mounts or removes the indicator.
  return (
    <BaseContextMenu.CheckboxItem
      data-slot="context-menu-checkbox-item"
      {...menuItemProps(props)}
      className={cn(menuItemVariants({ inset: true }), className)}
    >
      <BaseContextMenu.CheckboxItemIndicator className="absolute left-2">
        <Icon name="IconCheckmark2Small" />
      </BaseContextMenu.CheckboxItemIndicator>
      {children}
    </BaseContextMenu.CheckboxItem>
  );
}
ContextMenuCheckboxItem.displayName = "ContextMenuCheckboxItem";

/** Rows of which one is selected. */
export const ContextMenuRadioGroup = BaseContextMenu.RadioGroup;

/** One choice of a radio group; a check mark stands before its text while it is selected. */
export function ContextMenuRadioItem({
  className,
  children,
  ...props
}: PartProps<BaseContextMenu.RadioItem.Props>) {
  // Has to stand inside `ContextMenuRadioGroup`: the group holds the selected value, and Base UI
  // compares this row's `value` with it to decide whether the indicator shows. The mark uses the
  // same reserved room as in a checkbox row.
  return (
    <BaseContextMenu.RadioItem
      data-slot="context-menu-radio-item"
      {...menuItemProps(props)}
      className={cn(menuItemVariants({ inset: true }), className)}
    >
      <BaseContextMenu.RadioItemIndicator className="absolute left-2">
        <Icon name="IconCheckmark2Small" />
      </BaseContextMenu.RadioItemIndicator>
      {children}
    </BaseContextMenu.RadioItem>
  );
}
ContextMenuRadioItem.displayName = "ContextMenuRadioItem";

/**
 * Offers no variant, shortcut or analytics fields, unlike a plain row.
 */
export interface ContextMenuSubTriggerProps
  extends PartProps<BaseContextMenu.SubmenuTrigger.Props>,
    InsetProps {}

/** The row that opens a submenu. */
export function ContextMenuSubTrigger({ inset, className, children, ...props }: ContextMenuSubTriggerProps) {
  // The automatic left margin pushes the arrow to the far edge, however short the text is.
  return (
    <BaseContextMenu.SubmenuTrigger
      data-slot="context-menu-sub-trigger"
      data-inset={inset}
      {...props}
      className={cn(menuItemVariants({ inset }), SUB_TRIGGER_CLASSES, className)}
    >
      {children}
      <Icon name="IconChevronRight" size={12} className="ml-auto" />
    </BaseContextMenu.SubmenuTrigger>
  );
}

/**
 * Adds no styles of its own; the caller's props come last and may even replace the slot name.
 */
export function ContextMenuGroup(props: BaseContextMenu.Group.Props) {
  return <BaseContextMenu.Group data-slot="context-menu-group" {...props} />;
}

/** A small heading between rows. */
export function ContextMenuLabel({
  inset,
  className,
  ...props
}: PartProps<BaseContextMenu.GroupLabel.Props> & InsetProps) {
  // Base UI's group label needs a group around it, so the label brings one and can stand directly
  // between rows. That group holds the label alone: rows written after it are siblings, not
  // members. With `inset` the wider left padding brings its text in line with inset rows.
  return (
    <BaseContextMenu.Group>
      <BaseContextMenu.GroupLabel
        data-slot="context-menu-label"
        data-inset={inset}
        {...props}
        className={cn(MENU_LABEL_CLASSES, inset && "pl-8", className)}
      />
    </BaseContextMenu.Group>
  );
}

export function ContextMenuSeparator({ className, ...props }: PartProps<BaseContextMenu.Separator.Props>) {
  return (
    <BaseContextMenu.Separator
      data-slot="context-menu-separator"
      {...props}
      className={cn(MENU_SEPARATOR_CLASSES, className)}
    />
  );
}
