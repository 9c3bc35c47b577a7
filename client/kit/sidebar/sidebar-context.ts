import { createContext, type Dispatch, type SetStateAction, use } from "react";

/** The window's one sidebar, as the views around and inside it see it. */
export interface SidebarContextValue {
  /** Whether it stands beside the page. */
  readonly state: "expanded" | "collapsed";
  /** The user's choice, which outlives areas without a sidebar. */
  readonly isOpenOnDesktop: boolean;
  readonly setIsOpenOnDesktop: Dispatch<SetStateAction<boolean>>;
  readonly isOpenOnMobile: boolean;
  readonly setIsOpenOnMobile: Dispatch<SetStateAction<boolean>>;
  readonly isMobile: boolean;
  readonly isSidebarAvailable: boolean;
  readonly canToggleSidebar: boolean;
  readonly toggleSidebar: () => void;
  readonly isSidebarOpen: boolean;
  readonly isResizing: boolean;
  readonly setIsResizing: Dispatch<SetStateAction<boolean>>;
  /** In pixels, the room it takes in the layout. */
  readonly width: number;
  /** In pixels; 0 without a rail. */
  readonly navigationRailWidth: number;
  readonly showNavigationRailLabels: boolean;
  readonly setShowNavigationRailLabels: Dispatch<SetStateAction<boolean>>;
  /** Keeps the width within its limits. */
  readonly setWidth: (width: number) => void;
}

export const SidebarContext = createContext<SidebarContextValue | null>(null);

export function useSidebar(): SidebarContextValue {
  const sidebar = use(SidebarContext);
  if (!sidebar) throw new Error("useSidebar must be used within a SidebarProvider.");
  return sidebar;
}
