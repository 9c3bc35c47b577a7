import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** The strip along the top of a page. What stands in it can follow its width with container queries. */
export function TopbarChrome({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      {...props}
      className={cn(
        "@container flex h-10 shrink-0 items-center gap-2 border-border border-b pl-3 text-sm",
        className,
      )}
    />
  );
}
