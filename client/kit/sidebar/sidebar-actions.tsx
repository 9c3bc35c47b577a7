import { cn } from "@/client/kit/cn";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";
import { partNames } from "./part-names";

export interface SidebarActionProps extends RenderableProps<"button"> {
  /** Wide windows show the action only while its row is hovered, holds the focus or has the action's popup open. */
  showOnHover?: boolean;
  position?: "start" | "end";
}

const ACTION_CLASSES = [
  "absolute top-1 flex size-5 items-center justify-center rounded-sm text-icon-stroke transition-colors",
  "hover:bg-accent-strong hover:text-foreground data-popup-open:bg-accent-strong [&>svg]:shrink-0",
  // Fingers need more than 20 px.
  "after:absolute after:-inset-2 md:after:hidden",
];

/** A button that lies over a row. Draws a `button` unless it is given another element. */
export function SidebarMenuAction({
  showOnHover = false,
  position = "end",
  className,
  ...props
}: SidebarActionProps) {
  return renderAction("menu-action", {
    // The row sees by this attribute that it has to leave room.
    "data-position": position,
    ...props,
    className: cn(
      ACTION_CLASSES,
      position === "start" ? "start-1" : "end-1",
      "peer-data-[active=true]/menu-button:text-foreground peer-data-[size=lg]/menu-button:top-2.5",
      showOnHover &&
        "data-popup-open:opacity-100 group-focus-within/menu-item:opacity-100 group-hover/menu-item:opacity-100 md:opacity-0",
      className,
    ),
  });
}

/** A button that lies over a nested row. Draws a `button` unless it is given another element. */
export function SidebarMenuSubAction({
  showOnHover = false,
  position = "end",
  className,
  ...props
}: SidebarActionProps) {
  return renderAction("menu-sub-action", {
    ...props,
    className: cn(
      ACTION_CLASSES,
      position === "start" ? "start-1.5" : "end-1.5",
      "peer-data-[active=true]/menu-sub-button:text-foreground",
      showOnHover &&
        "data-popup-open:opacity-100 group-focus-within/menu-sub-item:opacity-100 group-hover/menu-sub-item:opacity-100 md:opacity-0",
      className,
    ),
  });
}

type ActionElement = RenderableProps<"button"> & { "data-position"?: string };

function renderAction(name: string, { render, ...props }: ActionElement) {
  const type = render ? undefined : "button";
  // The arrow keys lead there from the row.
  const action = { ...partNames(name), type, ...props, tabIndex: -1 };
  return renderElement({ defaultTagName: "button", render, props: action });
}
