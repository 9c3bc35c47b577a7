/*
 * Chooses what the toggle in a sidebar's header does: close or open the sidebar, dock a peeking
 * one beside its area's page, or not appear at all.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ShortcutBinding } from "@/client/core/shortcuts/bindings";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";

const AREA_PAGES = { home: "/home", customize: "/customize/connectors" } as const;

export interface SidebarHeaderToggleProps {
  readonly keyboardBinding: ShortcutBinding | undefined;
  readonly onClick: () => void;
}

/** The toggle in a sidebar's own header; nothing where another place offers it or the sidebar can't be closed. */
export function useSidebarHeaderToggle(
  area: keyof typeof AREA_PAGES,
  { peekOnly = false }: { readonly peekOnly?: boolean } = {},
): SidebarHeaderToggleProps | undefined {
  const { navigationRailWidth, canToggleSidebar, isSidebarAvailable, toggleSidebar, setIsOpenOnDesktop } =
    useSidebar();
  const navigate = useNavigate();
  if (navigationRailWidth === 0) return undefined;
  if (!peekOnly && canToggleSidebar) {
    return { keyboardBinding: getShortcutBinding("sidebar"), onClick: toggleSidebar };
  }
  // The sidebar is there but can't be toggled, so it gets no button.
  if (!peekOnly && isSidebarAvailable) return undefined;
  const dock = async () => {
    // Opening waits for the navigation to end, so that it applies on the area's own page and not
    // on the one being left.
    await navigate({ to: AREA_PAGES[area] });
    setIsOpenOnDesktop(true);
  };
  return { keyboardBinding: undefined, onClick: () => void dock() };
}
