import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** A footer that stays in sight at the end of a scrolling page; the page fades out beneath it. */
export function StickyFooter({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      {...props}
      className={cn(
        "not-prose sticky bottom-0 z-10 mt-auto bg-background",
        "before:pointer-events-none before:absolute before:inset-x-0 before:bottom-full before:h-6 before:bg-inherit before:mask-t-from-0%",
        className,
      )}
    />
  );
}
