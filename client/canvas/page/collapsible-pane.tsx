import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

interface CollapsiblePaneProps {
  readonly collapsed: boolean;
  readonly disableTransition?: boolean;
  /** The part of the pane that stays when it is collapsed. */
  readonly header?: ReactNode;
  readonly children: ReactNode;
}

/** A part of a row that takes the room it is left, or none. Its content goes while it is collapsed. */
export function CollapsiblePane({
  collapsed,
  disableTransition = false,
  header,
  children,
}: CollapsiblePaneProps) {
  return (
    <div
      inert={collapsed}
      aria-hidden={collapsed || undefined}
      className={cn(
        "flex min-h-0 min-w-0 basis-0 flex-col overflow-hidden",
        !disableTransition &&
          "transition-[flex-grow,max-width,opacity] duration-500 ease-in-out motion-reduce:transition-none",
        collapsed ? "max-w-0 grow-0 opacity-0" : "max-w-full grow opacity-100",
      )}
    >
      {header}
      {!collapsed && children}
    </div>
  );
}
