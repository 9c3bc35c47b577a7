import { Collapsible as BaseCollapsible } from "@base-ui/react/collapsible";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { collapsibleAnimationClasses } from "./collapsible-animation";

/** A block whose content shows only while it is open; closed at first. */
export function Collapsible({ className, ...props }: PartProps<BaseCollapsible.Root.Props>) {
  return <BaseCollapsible.Root data-slot="collapsible" {...props} className={cn("min-w-0", className)} />;
}

export interface CollapsibleTriggerProps
  extends PartProps<BaseCollapsible.Trigger.Props>,
    ButtonVariantProps,
    AnalyticsProps {}

/** Opens and closes the block. Draws a `button` with a chevron before its words, unless it is given another element. */
export function CollapsibleTrigger({
  variant = "base",
  size = "fitContent",
  analyticsId,
  analyticsCategory,
  onClick,
  render,
  className,
  children,
  ...props
}: CollapsibleTriggerProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  return (
    <BaseCollapsible.Trigger
      data-slot="collapsible-trigger"
      {...props}
      render={render}
      onClick={handleClick}
      className={cn(
        "group/trigger",
        !render && [buttonVariants({ variant, size }), "gap-1.5 text-secondary-foreground text-sm"],
        className,
      )}
    >
      {!render && <CollapsibleChevron />}
      {children}
    </BaseCollapsible.Trigger>
  );
}

/** Points down while the block is open, else to the right. For triggers that place it themselves. */
export function CollapsibleChevron({ className }: { className?: string }) {
  return (
    <Icon
      name="IconChevronBottom"
      size={12}
      className={cn(
        "shrink-0 text-icon-stroke transition-transform group-not-data-panel-open/trigger:-rotate-90",
        className,
      )}
    />
  );
}

/** What the block holds. */
export function CollapsiblePanel({ className, ...props }: PartProps<BaseCollapsible.Panel.Props>) {
  return (
    <BaseCollapsible.Panel
      data-slot="collapsible-panel"
      {...props}
      className={cn(
        "h-(--collapsible-panel-height) overflow-clip transition-[height] data-ending-style:h-0 data-starting-style:h-0",
        collapsibleAnimationClasses,
        className,
      )}
    />
  );
}
