/*
 * Draws the search row and below it one link for each entry that `mainNavEntries` returns for the
 * current features. The deepest matched route decides which row is marked: its id is compared with
 * the routes of each entry, and the result reaches the row as `isActive`, which also fills the
 * icon.
 */
import { useMatches } from "@tanstack/react-router";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { SidebarMenu, SidebarMenuButton, SidebarMenuItem } from "@/client/kit/sidebar/sidebar-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type MainNavEntry, mainNavEntries } from "./main-nav-entries";
import { SidebarSearchButton } from "./sidebar-search-button";

/** Search and the app's main destinations, at the top of the home sidebar. */
export function SidebarMainNav() {
  const entries = mainNavEntries(useFeaturesConfig());
  // Index routes end in a slash, which their types leave out.
  const currentRoute = useMatches({ select: (matches) => matches.at(-1)?.routeId.replace(/\/$/, "") });
  // The comparison is exact, so a nested route marks a row only if the entry lists it too. Without
  // a match `currentRoute` is undefined, and no row is active.
  return (
    <>
      <SidebarSearchButton />
      <SidebarMenu>
        {entries.map((entry) => (
          <MainNavRow
            key={entry.id}
            entry={entry}
            isActive={entry.routes.some((route) => route === currentRoute)}
          />
        ))}
      </SidebarMenu>
    </>
  );
}

/**
 * An entry without a shortcut skips the lookup, and its tooltip gets no binding.
 * `draggable={false}` keeps the browser from dragging the link when somebody pulls at the row.
 */
function MainNavRow({ entry, isActive }: { entry: MainNavEntry; isActive: boolean }) {
  const { id, label, to, params, tooltip, shortcut, icon, hasChevron } = entry;
  return (
    <SidebarMenuItem>
      <Tooltip side="right" content={tooltip} keyboardBinding={shortcut && getShortcutBinding(shortcut)}>
        <SidebarMenuButton
          isActive={isActive}
          render={
            <AppLink
              unstyled
              to={to}
              params={params}
              draggable={false}
              analyticsId={`sidebar-${id}`}
              analyticsCategory="sidebar"
            />
          }
        >
          <Icon name={icon} filled={isActive} />
          <span className="truncate">{label}</span>
          {hasChevron && (
            <span className="ms-auto text-icon-stroke opacity-0 transition-opacity group-hover/menu-item:opacity-100">
              <Icon name="IconChevronRightSmall" size={12} />
            </span>
          )}
        </SidebarMenuButton>
      </Tooltip>
    </SidebarMenuItem>
  );
}
