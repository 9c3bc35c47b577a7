/*
 * Draws a plus button whose tooltip also shows the @ key. It opens nothing by itself: the owner
 * does that in `onClick`.
 */
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Kbd } from "@/client/kit/keys/kbd";
import { Tooltip, type TooltipProps } from "@/client/kit/tooltips/tooltip";

/**
 * Serves as both tooltip and accessible name, since the button shows only an icon.
 */
const LABEL = "Add files and more";

interface ComposerAddButtonProps extends Pick<ButtonProps, "onClick" | "disabled" | "size"> {
  readonly analyticsCategory: string;
  readonly iconClassName?: string;
  readonly tooltipSide?: TooltipProps["side"];
}

/** Opens the menu of what a message can hold, without typing. */
export function ComposerAddButton({
  size = "iconXs",
  iconClassName,
  tooltipSide = "top",
  ...props
}: ComposerAddButtonProps) {
  const tooltip = (
    <span className="inline-flex items-center gap-1.5">
      {LABEL}
      <Kbd>@</Kbd>
    </span>
  );
  // The owner's props are spread first, so the variant, label and analytics id set after them
  // can't be overridden.
  return (
    <Tooltip content={tooltip} side={tooltipSide}>
      <Button
        {...props}
        variant="ghost"
        size={size}
        aria-label={LABEL}
        analyticsId="open-composer-add-menu"
        data-composer-add-menu-button
      >
        <Icon name="IconPlusLarge" className={cn("size-3", iconClassName)} />
      </Button>
    </Tooltip>
  );
}
