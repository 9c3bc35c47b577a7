/*
 * Draws a pinned app as a small square of initials that links to the app's page, with the full
 * name in a tooltip and the pin's menu on a right click. The link is itself the context menu's
 * trigger, so both gestures meet on one element. Nothing is kept here: the caller says which app
 * is active, and the pin's menu row gets just the app's id.
 */
import type { App } from "@/api/types";
import { getInitials } from "@/client/core/format/people";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";

interface NavigationRailAppShortcutProps {
  readonly app: App;
  /**
   * Sets the stronger background and aria-current together, so that what is seen and what is read
   * out agree.
   */
  readonly active: boolean;
}

/** A pinned app, known by its initials. */
export function NavigationRailAppShortcut({ app, active }: NavigationRailAppShortcutProps) {
  // The initials are hidden from screen readers, which get the full name from the link's label
  // instead. Without draggable={false} the browser would start its own drag of the link.
  return (
    <ContextMenu>
      <Tooltip side="right" content={app.name}>
        <ContextMenuTrigger
          render={
            <AppLink
              unstyled
              to="/apps/$appId"
              params={{ appId: app.id }}
              draggable={false}
              className="flex size-10 shrink-0 select-none items-center justify-center rounded-md focus-visible:-outline-offset-2"
              aria-label={app.name}
              aria-current={active ? "page" : undefined}
              analyticsId="navigation-rail-app-shortcut"
              analyticsCategory="sidebar"
            >
              <span
                aria-hidden
                className={cn(
                  "flex size-7 items-center justify-center rounded-md font-semibold text-xxs text-secondary-foreground hover:bg-accent-strong",
                  active ? "bg-accent-strong text-foreground" : "bg-accent",
                )}
              >
                {getInitials(app.name, true).toUpperCase()}
              </span>
            </AppLink>
          }
        />
      </Tooltip>
      <ContextMenuContent>
        <PinMenuItem
          type="contextMenu"
          itemType="app"
          itemId={app.id}
          analyticsCategory="navigation-rail-app"
        />
      </ContextMenuContent>
    </ContextMenu>
  );
}
