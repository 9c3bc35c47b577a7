import { type ComponentProps, type Ref, useRef } from "react";
import { cn } from "@/client/kit/cn";
import { mergeRefs } from "@/client/kit/merge-refs";
import { useHeadInView } from "./use-head-in-view";

export interface TableProps extends ComponentProps<"table"> {
  /** Of the element around the table, which scrolls sideways. */
  containerClassName?: string | undefined;
  containerRef?: Ref<HTMLDivElement> | undefined;
}

/** The frame of a table. Draws a `table` inside an element that scrolls sideways. */
export function Table({ className, containerClassName, containerRef, ...props }: TableProps) {
  const container = useRef<HTMLDivElement>(null);
  useHeadInView(container);
  return (
    <div
      ref={mergeRefs(container, containerRef)}
      data-slot="table-container"
      className={cn(
        // Clipped and not hidden downwards: a second scrolling area would hold the head row back.
        "relative w-full overflow-x-auto overflow-y-clip overscroll-x-contain has-data-[slot=table-message]:@container",
        containerClassName,
      )}
    >
      <table
        data-slot="table"
        {...props}
        // Merged borders would scroll away under the head row.
        className={cn("w-full caption-bottom border-separate border-spacing-0 text-sm", className)}
      />
    </div>
  );
}

/** The head of a table, in view as long as its rows are. Draws a `thead`. */
export function TableHeader({ className, ...props }: ComponentProps<"thead">) {
  return (
    <thead data-slot="table-header" {...props} className={cn("sticky top-0 z-10 bg-background", className)} />
  );
}

/** Draws a `tbody`. */
export function TableBody({ className, ...props }: ComponentProps<"tbody">) {
  return (
    <tbody
      data-slot="table-body"
      {...props}
      className={cn("[&:last-of-type>tr:last-child>td]:border-b-0", className)}
    />
  );
}

/** A row; `data-state` "selected" marks it. Draws a `tr`. */
export function TableRow({ className, ...props }: ComponentProps<"tr">) {
  return (
    <tr
      data-slot="table-row"
      {...props}
      className={cn("hover:bg-accent data-[state=selected]:bg-main-50", className)}
    />
  );
}

/** Draws a `th`. */
export function TableHead({ className, ...props }: ComponentProps<"th">) {
  return (
    <th
      scope="col"
      data-slot="table-head"
      {...props}
      className={cn(
        "h-10 whitespace-nowrap border-border border-b px-2 text-left align-middle font-medium",
        className,
      )}
    />
  );
}

/** Draws a `td`. */
export function TableCell({ className, ...props }: ComponentProps<"td">) {
  return (
    <td
      data-slot="table-cell"
      {...props}
      className={cn("whitespace-nowrap border-border border-b p-2 align-middle", className)}
    />
  );
}
