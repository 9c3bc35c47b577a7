import type { ReactNode } from "react";
import { Badge } from "@/client/kit/basics/badge";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface SidebarWarningBadgeProps {
  /** Line breaks stay. */
  readonly tooltip: string | undefined;
  readonly children: ReactNode;
}

/** At the end of a row: how many things there need somebody, or a mark that this one does. */
export function SidebarWarningBadge({ tooltip, children }: SidebarWarningBadgeProps) {
  return (
    <Tooltip side="right" content={tooltip} className="max-w-60 whitespace-pre-line">
      <Badge variant="warning" size="sm" rounded="full" className="ms-auto min-w-5 tabular-nums">
        {children}
      </Badge>
    </Tooltip>
  );
}

/** Says from afar that something behind this entry needs somebody. */
export function WarningDot({ className }: { readonly className?: string }) {
  return <span className={cn("size-1.5 shrink-0 rounded-full bg-warning", className)} />;
}
