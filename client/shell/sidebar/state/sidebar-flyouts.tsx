/*
 * Shares the home and customize flyouts between the sidebars and whatever opens or closes them.
 * Both get the same slot, so opening one closes the other, and the provider decides on each render
 * which of them may open at all.
 */
import { createContext, type ReactNode, use, useState } from "react";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import type { OpenSlot } from "./hover-intent";
import type { PageSidebar } from "./page-sidebar";
import { type SidebarFlyout, useHoverIntentFlyout } from "./use-hover-intent-flyout";

interface SidebarFlyouts {
  readonly home: SidebarFlyout;
  readonly customize: SidebarFlyout;
}

const SidebarFlyoutsContext = createContext<SidebarFlyouts | null>(null);

interface SidebarFlyoutsProviderProps {
  readonly pageSidebar: PageSidebar;
  readonly children: ReactNode;
}

/** Lets the navigation rail open sidebars that don't stand beside the page, one at a time. */
export function SidebarFlyoutsProvider({ pageSidebar, children }: SidebarFlyoutsProviderProps) {
  const { navigationRailWidth, state } = useSidebar();
  const [openSlot] = useState<OpenSlot>(() => ({ current: undefined }));
  // A sidebar can't peek while it already stands beside the page. On a home page with the sidebar
  // expanded, only customize can; once it is collapsed, home can too.
  const canPeek = (sidebar: PageSidebar) =>
    navigationRailWidth > 0 && (pageSidebar !== sidebar || state === "collapsed");
  const home = useHoverIntentFlyout(canPeek("home"), openSlot);
  const customize = useHoverIntentFlyout(canPeek("customize"), openSlot);
  return <SidebarFlyoutsContext value={{ home, customize }}>{children}</SidebarFlyoutsContext>;
}

export function useSidebarFlyouts(): SidebarFlyouts {
  const flyouts = use(SidebarFlyoutsContext);
  if (!flyouts) throw new Error("useSidebarFlyouts must be used within a SidebarFlyoutsProvider");
  return flyouts;
}
