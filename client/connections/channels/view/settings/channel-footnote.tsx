import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** The line under a channel's settings. */
export function ChannelFootnote({ className, ...props }: ComponentProps<"p">) {
  return <p {...props} className={cn("text-pretty text-secondary-foreground text-xs", className)} />;
}
