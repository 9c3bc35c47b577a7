import { useAtomValue } from "jotai";
import type { ComponentProps } from "react";
import { pageTitleAtom } from "@/client/core/ui/use-page-title";
import { cn } from "@/client/kit/cn";
import { useSidebar } from "./sidebar-context";

/** The sheet on which the window shows its page, beside the sidebar. Draws a `main`. */
export function SidebarInset({ className, ...props }: ComponentProps<"main">) {
  const { isSidebarOpen, isMobile, navigationRailWidth } = useSidebar();
  // Whom a link has led here hears where they are.
  const title = useAtomValue(pageTitleAtom);
  const isBesideSomething = !isMobile && (isSidebarOpen || navigationRailWidth > 0);
  return (
    <main
      data-slot="sidebar-inset"
      aria-label={title ?? undefined}
      {...props}
      className={cn(
        "relative flex min-w-0 flex-1 flex-col overflow-hidden bg-background -outline-offset-2 md:m-2 md:rounded-lg md:shadow-raised",
        isBesideSomething && "md:not-first:ml-0",
        className,
      )}
    />
  );
}
