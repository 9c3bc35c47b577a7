import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** Keeps the place of what is still loading; the caller's classes give its size. */
export function Skeleton({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      data-slot="skeleton"
      {...props}
      className={cn("animate-pulse rounded-md bg-accent-strong", className)}
    />
  );
}
