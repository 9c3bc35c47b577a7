import type { ComponentProps, ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";

interface ListToolbarProps extends ComponentProps<"div"> {
  /** What narrows the list: views, search, filters and, after them, what clears them. They scroll where they don't fit. */
  children: ReactNode;
  /** What stands at the right: the sort menu, last. */
  end?: ReactNode;
}

/** The tools of a list, right under the page's head and on its margins. Where both ends don't fit they stand in two lines. */
export function ListToolbar({ children, end, className, ...props }: ListToolbarProps) {
  return (
    <div
      data-slot="list-toolbar"
      {...props}
      className={cn("flex shrink-0 flex-wrap items-center gap-1.5 px-4.5 py-2", className)}
    >
      <FadeScroll
        axis="x"
        // Leaves room for rings of focus, and for controls whose text is on the margin.
        className="-mx-2 -my-1 flex min-w-0 flex-auto items-center gap-1.5 px-2 py-1 [scrollbar-width:none] *:shrink-0"
      >
        {children}
      </FadeScroll>
      {end && <div className="ml-auto flex min-w-0 shrink-0 items-center gap-1.5">{end}</div>}
    </div>
  );
}
