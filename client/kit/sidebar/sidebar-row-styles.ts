import { cva, type VariantProps } from "class-variance-authority";

/** At which ends of a row its text leaves room for buttons that lie over it. */
export type ActionRoom = "none" | "start" | "end" | "both";

const ROOM_AT_END = "pe-8";

export function actionRoomClasses(action: ActionRoom, roomAtStart = "ps-8"): string | false {
  if (action === "none") return false;
  if (action === "both") return `${roomAtStart} ${ROOM_AT_END}`;
  return action === "start" ? roomAtStart : ROOM_AT_END;
}

/** What all rows of a sidebar share: one line, quiet until it is pointed at or marks where the user is. */
export const ROW_CLASSES = [
  "flex w-full min-w-0 select-none items-center gap-2 overflow-hidden rounded-md text-start text-secondary-foreground",
  "transition-colors hover:bg-accent hover:text-foreground active:bg-accent active:text-foreground",
  "data-[active=true]:bg-accent-strong data-[active=true]:font-medium data-[active=true]:text-foreground",
  "data-popup-open:bg-accent data-popup-open:text-foreground",
  // Sections and scrolled lists would cut a ring outside the row.
  "focus-visible:-outline-offset-2",
  "disabled:pointer-events-none disabled:opacity-50 aria-disabled:pointer-events-none aria-disabled:opacity-50",
  "[&>span:last-child]:truncate [&>svg]:size-4 [&>svg]:shrink-0 [&>svg]:text-icon-stroke data-[active=true]:[&>svg]:text-foreground",
];

export const sidebarMenuButtonVariants = cva([...ROW_CLASSES, "px-1.5 py-1 active:scale-99"], {
  variants: {
    variant: {
      default: "",
      outline: "bg-background ring-1 ring-border hover:ring-border-strong",
    },
    size: {
      default: "h-7 text-sm",
      sm: "h-7 text-xs",
      lg: "h-12 text-sm",
    },
  },
  defaultVariants: { variant: "default", size: "default" },
});

export type SidebarMenuButtonVariants = VariantProps<typeof sidebarMenuButtonVariants>;
