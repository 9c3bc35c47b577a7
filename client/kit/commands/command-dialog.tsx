import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";
import {
  Dialog,
  DialogContent,
  type DialogContentProps,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { Command } from "./command";

export interface CommandDialogProps
  extends Omit<ComponentProps<typeof Dialog>, "children">,
    Pick<ComponentProps<typeof Command>, "onKeyDown" | "loop" | "filter" | "shouldFilter">,
    Pick<
      DialogContentProps,
      | "children"
      | "className"
      | "showCloseButton"
      | "innerClassName"
      | "overlayClassName"
      | "shouldSyncMainWindowDimming"
    > {
  /** Read by assistive technology only, as is the description. */
  title?: string;
  description?: string;
}

/** A command list in a dialog of its own. */
export function CommandDialog({
  title = "Command Palette",
  description = "Search for a command to run...",
  showCloseButton = true,
  className,
  innerClassName,
  overlayClassName,
  shouldSyncMainWindowDimming,
  onKeyDown,
  loop,
  filter,
  shouldFilter,
  children,
  ...props
}: CommandDialogProps) {
  return (
    <Dialog {...props}>
      <DialogContent
        showCloseButton={showCloseButton}
        shouldSyncMainWindowDimming={shouldSyncMainWindowDimming}
        // It hangs from a fixed line, so that the search row stays in place while the results grow and shrink, and
        // is there at once, since people open it by keyboard all day.
        className={cn(
          "top-[14vh] translate-y-0 transition-none data-ending-style:translate-y-0 data-starting-style:translate-y-0",
          "[&>button]:top-3",
          className,
        )}
        innerClassName={cn("gap-0 overflow-hidden p-0", innerClassName)}
        overlayClassName={cn("transition-none", overlayClassName)}
      >
        <DialogHeader className="sr-only">
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription>{description}</DialogDescription>
        </DialogHeader>
        <Command
          label={title}
          {...{ onKeyDown, loop, filter, shouldFilter }}
          className={cn(
            "[&_[data-slot=command-input-wrapper]]:h-12 [&_[data-slot=command-input-wrapper]]:px-5 [&_[data-slot=command-input]]:h-12 [&_[data-slot=command-input]]:text-base",
            showCloseButton && "[&_[data-slot=command-input-wrapper]]:pr-12",
            "[&_[cmdk-group-heading]]:px-3 [&_[cmdk-group]]:px-2 [&_[cmdk-group]]:py-2 [&_[cmdk-group]:not([hidden])~[cmdk-group]]:pt-0",
            "[&_[cmdk-item]]:px-3 [&_[cmdk-item]]:py-3 [&_[cmdk-item]>kbd]:right-3 [&_[cmdk-item]_svg]:size-5",
          )}
        >
          {children}
        </Command>
      </DialogContent>
    </Dialog>
  );
}
