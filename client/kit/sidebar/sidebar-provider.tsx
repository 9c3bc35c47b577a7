/*
 * Holds the state of the window's sidebar and hands it down through `SidebarContext`, with the
 * widths also set as CSS variables on the wrapper. Wide and narrow windows have separate open
 * states, of which only the wide one is stored. Each render derives from them, the window's size
 * and the props whether the sidebar is available, may be toggled and is open. The keyboard
 * shortcut and the views' buttons share one `toggleSidebar`.
 */
import { type ComponentProps, type CSSProperties, useEffect, useState } from "react";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { cn } from "@/client/kit/cn";
import { SidebarContext } from "./sidebar-context";
import {
  clampSidebarWidth,
  DEFAULT_SIDEBAR_WIDTH_PX,
  LABELLED_RAIL_WIDTH_PX,
  MOBILE_SIDEBAR_WIDTH_PX,
  RAIL_WIDTH_PX,
} from "./sidebar-widths";

const EXPANDED_KEY = "sidebar-expanded";
const WIDTH_KEY = "root-sidebar-width";
const RAIL_LABELS_KEY = "navigation-rail-show-labels";

export interface SidebarProviderProps extends ComponentProps<"div"> {
  /** Until the user has opened or closed it. */
  defaultOpen?: boolean;
  navigationRailEnabled?: boolean;
  /** Wide windows show no sidebar here, whatever the user chose. */
  hideOnDesktop?: boolean;
  /** Wide windows show the sidebar here, whatever the user chose. */
  keepOpenOnDesktop?: boolean;
}

/** Keeps the state of the window's sidebar. Draws a `div` around the window's whole layout. */
export function SidebarProvider({
  defaultOpen = true,
  navigationRailEnabled = false,
  hideOnDesktop = false,
  keepOpenOnDesktop = false,
  className,
  style,
  children,
  ...props
}: SidebarProviderProps) {
  const isMobile = useIsMobile();
  const [isOpenOnDesktop, setIsOpenOnDesktop] = useStoredOpenState(defaultOpen);
  // Not stored, so a freshly loaded page starts with the sheet closed.
  const [isOpenOnMobile, setIsOpenOnMobile] = useState(false);
  const [isResizing, setIsResizing] = useState(false);
  const [storedWidth, setStoredWidth] = useStorageState({
    key: WIDTH_KEY,
    defaultValue: DEFAULT_SIDEBAR_WIDTH_PX,
  });
  const [showNavigationRailLabels, setShowNavigationRailLabels] = useStorageState({
    key: RAIL_LABELS_KEY,
    defaultValue: false,
  });

  // A window made wide again has no sheet that could be open.
  if (!isMobile && isOpenOnMobile) setIsOpenOnMobile(false);

  const isSidebarAvailable = isMobile || !hideOnDesktop;
  // Overrides the user's choice without changing it, so that choice counts again once the prop is
  // gone.
  const isHeldOpen = keepOpenOnDesktop && !isMobile;
  const canToggleSidebar = isSidebarAvailable && !isHeldOpen;
  // Follows the wide window's choice even on a narrow one, so `state` can be "expanded" while the
  // sheet is closed. `isSidebarOpen` tells what is really open.
  const isExpanded = isSidebarAvailable && (isOpenOnDesktop || isHeldOpen);
  const isSidebarOpen = isMobile ? isOpenOnMobile : isExpanded;
  // Clamped on reading too, because the limits depend on the root text size, which may differ from
  // when the width was stored. At 16px they are 208 and 352, so a stored 400 becomes 352.
  const dockedWidth = clampSidebarWidth(storedWidth);
  const openWidth = isMobile ? MOBILE_SIDEBAR_WIDTH_PX : dockedWidth;
  const railWidth = showNavigationRailLabels ? LABELLED_RAIL_WIDTH_PX : RAIL_WIDTH_PX;
  // 0 stands for no rail, and readers of the context test for it. At a text size of 16px a rail
  // takes 52px, or 64px with labels.
  const navigationRailWidth = navigationRailEnabled && !isMobile ? railWidth : 0;

  const toggleSidebar = () => {
    // The shortcut is registered even where toggling is not possible, so the check has to be here
    // and not only in the buttons.
    if (!canToggleSidebar) return;
    const setIsOpen = isMobile ? setIsOpenOnMobile : setIsOpenOnDesktop;
    setIsOpen((wasOpen) => !wasOpen);
  };
  useKeyboardShortcuts(getShortcutBinding("sidebar", toggleSidebar));

  // `width` falls to 0 when the sidebar closes, while `--sidebar-width` below keeps the docked
  // width.
  const sidebar = {
    state: isExpanded ? ("expanded" as const) : ("collapsed" as const),
    isOpenOnDesktop,
    setIsOpenOnDesktop,
    isOpenOnMobile,
    setIsOpenOnMobile,
    isMobile,
    isSidebarAvailable,
    canToggleSidebar,
    toggleSidebar,
    isSidebarOpen,
    isResizing,
    setIsResizing,
    width: isSidebarOpen ? openWidth : 0,
    navigationRailWidth,
    showNavigationRailLabels,
    setShowNavigationRailLabels,
    setWidth: (width: number) => setStoredWidth(clampSidebarWidth(width)),
  };

  return (
    <SidebarContext value={sidebar}>
      <div
        data-slot="sidebar-wrapper"
        {...props}
        className={cn("flex size-full", className)}
        style={
          {
            "--sidebar-width": `${dockedWidth}px`,
            "--sidebar-width-icon": "3rem",
            "--navigation-rail-width": `${navigationRailWidth}px`,
            ...style,
          } as CSSProperties
        }
      >
        {children}
      </div>
    </SidebarContext>
  );
}

function useStoredOpenState(defaultOpen: boolean) {
  // `??` lets a stored `false` win over `defaultOpen`. The initializer runs once, so a later
  // change of `defaultOpen` has no effect.
  const [isOpen, setIsOpen] = useState(() => getStorageItem<boolean>({ key: EXPANDED_KEY }) ?? defaultOpen);
  useEffect(() => setStorageItem({ key: EXPANDED_KEY, value: isOpen }), [isOpen]);
  return [isOpen, setIsOpen] as const;
}
