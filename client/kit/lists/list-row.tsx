import type { ReactNode } from "react";
import { COVERED_CLASSES } from "@/client/kit/basics/cover-link";
import { cn } from "@/client/kit/cn";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";

const HEIGHTS = {
  /** People in dialogs. */
  sm: "min-h-11",
  md: "min-h-12",
  /** Cards of one row. */
  lg: "min-h-14",
};

export interface ListRowProps extends Omit<RenderableProps<"div">, "title" | "children"> {
  /** A face, an `IconTile`, a logo or an icon. */
  icon?: ReactNode;
  title: ReactNode;
  /** The quieter second line. */
  detail?: ReactNode;
  /** What stands at the row's end: people, progress, a control. */
  trailing?: ReactNode;
  /** Take the place of `trailing` under the pointer and the keyboard's focus. */
  actions?: ReactNode;
  size?: keyof typeof HEIGHTS;
  /** A `CoverLink`: where the row leads, if it holds controls too. */
  link?: ReactNode;
}

/**
 * A row with two lines. Draws a `div` unless it is given another element, such as a link. What leads somewhere is tinted
 * under the pointer, and its content stands 8 px inside.
 */
export function ListRow({
  icon,
  title,
  detail,
  trailing,
  actions,
  size = "md",
  link,
  render,
  className,
  ...props
}: ListRowProps) {
  return renderElement({
    render,
    state: { slot: "list-row" },
    props: {
      ...props,
      className: cn(
        "group/list-row flex w-full min-w-0 items-center gap-3 rounded-md py-1.5 text-left text-sm",
        (link || render) && "px-2 hover:bg-accent",
        COVERED_CLASSES,
        HEIGHTS[size],
        className,
      ),
      children: (
        <>
          {link}
          {icon && <span className="flex shrink-0 items-center justify-center">{icon}</span>}
          <span className="flex min-w-0 flex-1 flex-col">
            <span className="truncate font-medium">{title}</span>
            {detail && <span className="truncate text-muted-foreground text-xs">{detail}</span>}
          </span>
          {trailing && (
            <span
              className={cn(
                "flex shrink-0 items-center gap-2",
                actions &&
                  "pointer-coarse:hidden group-focus-within/list-row:hidden group-hover/list-row:hidden group-has-data-popup-open/list-row:hidden",
              )}
            >
              {trailing}
            </span>
          )}
          {actions && (
            <span
              className={cn(
                "flex shrink-0 items-center gap-1.5",
                // Still reached by the Tab key, which then brings them into view. An open menu keeps its button. Said the
                // other way round ("not-group-…"), each change that ":has()" sees would restyle all of the page's text.
                "not-pointer-coarse:sr-only group-focus-within/list-row:not-sr-only group-hover/list-row:not-sr-only group-has-data-popup-open/list-row:not-sr-only",
              )}
            >
              {actions}
            </span>
          )}
        </>
      ),
    },
  });
}
