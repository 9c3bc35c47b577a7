/*
 * Draws a dashed tile with an icon at the left and a title over a line of description, all within
 * one `Button`. `type` only picks the look of the icon: filled on the primary colour for a
 * trigger, outlined for a template. What a press does comes entirely from the caller, whose
 * remaining props reach the button.
 */
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

interface TriggerStartTileProps extends Omit<ButtonProps, "type" | "title" | "children"> {
  readonly type: "trigger" | "template";
  readonly icon: IconName;
  readonly title: string;
  readonly description: string;
}

/** A first step for an automation that nothing starts yet. Draws a `button`, which can open a menu or a dialog. */
export function TriggerStartTile({
  type,
  icon,
  title,
  description,
  className,
  ...props
}: TriggerStartTileProps) {
  // `props` is spread after the variant, size and analytics values, so a caller can replace those;
  // `className` is merged instead, which keeps the tile's own layout.
  return (
    <Button
      variant="ghost"
      size="fitContent"
      analyticsId="edit-canvas"
      analyticsCategory="canvas"
      {...props}
      className={cn(
        "min-w-0 max-w-80 flex-[1_1_14rem] justify-start gap-3 rounded-lg border border-border-strong border-dashed p-3 text-left font-normal text-sm",
        className,
      )}
    >
      <span
        className={cn(
          "flex size-8 shrink-0 items-center justify-center rounded-full",
          type === "trigger" ? "bg-primary text-primary-foreground" : "border border-border text-icon-stroke",
        )}
      >
        <Icon name={icon} filled={type === "trigger"} />
      </span>
      <span className="flex min-w-0 flex-col">
        <span className="font-medium">{title}</span>
        <span className="text-secondary-foreground text-xs">{description}</span>
      </span>
    </Button>
  );
}
