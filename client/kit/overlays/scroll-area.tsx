import { ScrollArea as BaseScrollArea } from "@base-ui/react/scroll-area";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";

/** A region with a thin scroll bar of its own. Its height is the caller's. */
export function ScrollArea({ className, children, ...props }: PartProps<BaseScrollArea.Root.Props>) {
  return (
    <BaseScrollArea.Root data-slot="scroll-area" {...props} className={cn("relative", className)}>
      <BaseScrollArea.Viewport
        data-slot="scroll-area-viewport"
        className="size-full rounded-[inherit] outline-none transition-[box-shadow] focus-visible:ring-3 focus-visible:ring-main-500/50"
      >
        {children}
      </BaseScrollArea.Viewport>
      <ScrollBar />
      <BaseScrollArea.Corner />
    </BaseScrollArea.Root>
  );
}

/** The bar of a scroll area, which brings the vertical one; a horizontal one is added inside it. */
export function ScrollBar({
  className,
  orientation = "vertical",
  ...props
}: PartProps<BaseScrollArea.Scrollbar.Props>) {
  return (
    <BaseScrollArea.Scrollbar
      data-slot="scroll-area-scrollbar"
      {...props}
      orientation={orientation}
      className={cn(
        "flex touch-none select-none p-px transition-colors",
        orientation === "vertical"
          ? "h-full w-2.5 border-s border-s-transparent"
          : "h-2.5 flex-col border-t border-t-transparent",
        className,
      )}
    >
      <BaseScrollArea.Thumb
        data-slot="scroll-area-thumb"
        className={cn("relative rounded-full bg-border", orientation === "vertical" ? "w-full" : "h-full")}
      />
    </BaseScrollArea.Scrollbar>
  );
}
