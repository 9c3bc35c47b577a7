import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { PageSidebarTrigger, useShowPageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";

interface PageHeaderProps {
  readonly children?: ReactNode;
  readonly className?: string | undefined;
  readonly analyticsCategory?: string;
}

/** The bar at the top of a page. It has room for the sidebar's toggle where nothing else offers it. */
export function PageHeader({ children, className, analyticsCategory = "page-header" }: PageHeaderProps) {
  const hasTrigger = useShowPageSidebarTrigger();
  return (
    <header
      className={cn(
        // Where a name doesn't fit beside the page's buttons, they stand under it.
        "max-sm:has-data-page-title:flex-wrap",
        "relative flex min-h-11 shrink-0 items-center justify-between gap-2 border-border border-b px-4.5 py-2",
        hasTrigger && "pl-11",
        className,
      )}
    >
      <PageSidebarTrigger
        className="absolute top-3 left-3"
        analyticsId={`${analyticsCategory}-toggle-sidebar`}
        analyticsCategory={analyticsCategory}
      />
      {children}
    </header>
  );
}

export function PageHeaderTitle({ children }: { readonly children: ReactNode }) {
  return (
    <h1 data-page-title="" className="min-w-0 truncate font-medium text-sm leading-7">
      {children}
    </h1>
  );
}
