import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

/** The large title of a page. Draws an `h1`. */
export function PageHeading({ className, ...props }: ComponentProps<"h1">) {
  return <h1 {...props} className={cn("font-semibold text-[1.5rem] leading-8 tracking-tight", className)} />;
}
