/*
 * Draws one full-width row of an editor menu and, unless told otherwise, lets a click on it close
 * the popover around it. Props that it doesn't handle itself, such as onClick and the analytics
 * ones, go on to the button.
 */
import { Popover } from "@base-ui/react/popover";
import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";
import { EditorButton } from "./editor-button";

export interface MenuItemProps extends AnalyticsProps {
  readonly label: ReactNode;
  readonly icon?: IconName;
  readonly iconComponent?: ReactNode;
  /**
   * Undefined leaves aria-pressed out, while false marks a toggle that is off. A disabled item
   * isn't drawn as active even when this is true.
   */
  readonly isActive?: boolean;
  readonly disabled?: boolean;
  readonly variant?: "default" | "danger";
  /** Closes the `Menu` around it too. False leaves it open, and serves panels that are no `Menu`. */
  readonly close?: boolean;
  readonly onClick?: () => void;
}

/** An entry of one of the editor's menus. Draws a `button`. */
export function MenuItem({
  label,
  icon,
  iconComponent,
  isActive,
  disabled = false,
  variant = "default",
  close = true,
  ...props
}: MenuItemProps) {
  // The analytics category stands before the spread, so a caller can replace it; what follows the
  // spread is fixed here.
  const button = (
    <EditorButton
      analyticsCategory="canvas-editor"
      {...props}
      variant="ghost"
      buttonSize="small"
      active={isActive && !disabled}
      aria-pressed={isActive}
      disabled={disabled}
      className={cn(
        "min-h-7 w-full justify-start text-start [&>svg]:shrink-0",
        variant === "danger" &&
          "text-destructive hover:bg-destructive-subtle hover:text-destructive-subtle-foreground active:bg-destructive-subtle",
      )}
    >
      {icon && <Icon name={icon} />}
      {iconComponent}
      {label}
    </EditorButton>
  );
  return close ? <Popover.Close disabled={disabled} render={button} /> : button;
}
