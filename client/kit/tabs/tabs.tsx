/*
 * Dresses Base UI's tabs in the kit's styles and adds no state or behaviour. The root shares the
 * chosen value with the parts inside it, and a trigger belongs to the panel with the same `value`.
 * In each part `className` is merged with the kit's classes, while the other props are spread last
 * and so win over what is set here.
 */
import { Tabs as BaseTabs } from "@base-ui/react/tabs";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";

/** Switches between panels of one view. Draws a column of the strip and the panels. */
export function Tabs({ className, ...props }: PartProps<BaseTabs.Root.Props>) {
  return <BaseTabs.Root data-slot="tabs" className={cn("flex flex-col gap-2", className)} {...props} />;
}

/** The strip of tabs, as wide as they need. */
export function TabsList({ className, ...props }: PartProps<BaseTabs.List.Props>) {
  // `w-fit` keeps the strip from being stretched across the root's column.
  return (
    <BaseTabs.List
      data-slot="tabs-list"
      className={cn(
        "inline-flex w-fit items-center justify-center rounded-lg bg-accent p-0.5 text-secondary-foreground",
        className,
      )}
      {...props}
    />
  );
}

/**
 * The keys are also the sizes that `TabsTrigger` accepts, so a new entry here widens its props.
 */
const TRIGGER_SIZES = {
  sm: "px-2 py-0.5 text-xs",
  md: "px-2.5 py-1 text-sm",
};

export interface TabsTriggerProps extends PartProps<BaseTabs.Tab.Props> {
  size?: keyof typeof TRIGGER_SIZES;
}

/** One tab. Draws a `button`. */
export function TabsTrigger({ size = "md", className, ...props }: TabsTriggerProps) {
  // The chosen look hangs on the `data-active` attribute, not on a prop. Icons get `size-4` unless
  // their class contains "size-": one with "size-3" keeps its own.
  return (
    <BaseTabs.Tab
      data-slot="tabs-trigger"
      className={cn(
        "inline-flex h-[calc(100%-1px)] flex-1 items-center justify-center gap-1.5 whitespace-nowrap rounded-md border border-transparent font-medium",
        "transition-[color,background-color,box-shadow] hover:text-foreground",
        "data-active:bg-background data-active:text-foreground data-active:shadow-raised",
        "dark:data-active:border-border-strong dark:data-active:bg-accent-strong",
        "focus-visible:outline-none focus-visible:ring-3 focus-visible:ring-main-500/50",
        "disabled:pointer-events-none disabled:opacity-50 data-disabled:pointer-events-none data-disabled:opacity-50",
        "aria-disabled:pointer-events-none aria-disabled:opacity-50",
        "[&_svg:not([class*='size-'])]:size-4 [&_svg]:pointer-events-none [&_svg]:shrink-0",
        TRIGGER_SIZES[size],
        className,
      )}
      {...props}
    />
  );
}

/** What one tab shows. */
export function TabsContent({ className, ...props }: PartProps<BaseTabs.Panel.Props>) {
  // `flex-1` lets the panel take the height that the strip leaves in the column.
  return (
    <BaseTabs.Panel data-slot="tabs-content" className={cn("flex-1 outline-none", className)} {...props} />
  );
}
