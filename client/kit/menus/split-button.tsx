import type { ReactNode } from "react";
import { ButtonGroup } from "@/client/kit/basics/button-group";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "./dropdown-menu";

export interface SplitButtonProps extends Omit<ButtonProps, "render"> {
  /** The rows of the menu: other ways to do it. */
  menu: ReactNode;
  /** What the arrow is called for people who hear it. */
  menuLabel: string;
  menuAnalyticsId?: string | null;
  menuClassName?: string;
}

/** A button for the usual way, joined with a menu of the others. */
export function SplitButton({
  menu,
  menuLabel,
  menuAnalyticsId = null,
  menuClassName,
  variant = "primary",
  size = "sm",
  disabled,
  analyticsCategory,
  className,
  ...props
}: SplitButtonProps) {
  return (
    <ButtonGroup className={className}>
      <Button
        {...props}
        variant={variant}
        size={size}
        disabled={disabled}
        analyticsCategory={analyticsCategory}
      />
      <DropdownMenu>
        <DropdownMenuTrigger
          variant={variant}
          size={size}
          disabled={disabled}
          aria-label={menuLabel}
          analyticsId={menuAnalyticsId}
          analyticsCategory={analyticsCategory}
          className={cn(
            "relative px-1.5",
            "before:absolute before:inset-y-1.5 before:left-0 before:w-px before:bg-current before:opacity-25",
          )}
        >
          <Icon name="IconChevronDownSmall" size={12} />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end" className={menuClassName}>
          {menu}
        </DropdownMenuContent>
      </DropdownMenu>
    </ButtonGroup>
  );
}
