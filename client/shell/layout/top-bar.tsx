/*
 * Draws the strip along the top of the window: the sidebar toggle, back and forward, the tabs or a
 * flexible gap, then the note, recording and update buttons, with one extra element at the left on
 * macOS and at the right on Windows. A single flag picks both the history buttons and the middle
 * part, so tab history appears together with the tab bar.
 */
import { isMacUserAgent, isWindowsUserAgent } from "@/client/core/device/device";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { TabBar } from "@/client/shell/tabs/bar/tab-bar";
import { TabHistoryNavigation } from "@/client/shell/tabs/bar/tab-history-navigation";
import { useTabsEnabled } from "@/client/shell/tabs/store/use-tabs-enabled";
import { TopbarUpdateButton } from "@/client/shell/updates/topbar-update-button";
import { LateRecordingPill } from "./late-recording-pill";
import { TakeNotesButton } from "./take-notes-button";
import { WindowHistoryNavigation } from "./window-history-navigation";

/** The bar across the desktop client's window, which is also the handle to drag the window by. */
export function TopBar() {
  const hasTabs = useTabsEnabled();
  // The update button is drawn only at a rail width of exactly 0; any wider rail leaves it out of
  // the bar.
  const { navigationRailWidth } = useSidebar();
  return (
    <header className="top-bar flex shrink-0 items-center gap-1.5 px-2">
      {isMacUserAgent() && <div className="top-bar-window-buttons" />}
      <SidebarToggle />
      {hasTabs ? <TabHistoryNavigation /> : <WindowHistoryNavigation />}
      {hasTabs ? <TabBar /> : <div className="flex-1" />}
      <TakeNotesButton />
      <LateRecordingPill />
      {navigationRailWidth === 0 && <TopbarUpdateButton className="ml-1" />}
      {isWindowsUserAgent() && <div className="top-bar-window-controls" />}
    </header>
  );
}

/**
 * Needs both permission to toggle and a rail width of 0. With a width of 56, say, nothing is drawn
 * here even if toggling is allowed.
 */
function SidebarToggle() {
  const { canToggleSidebar, navigationRailWidth, toggleSidebar } = useSidebar();
  if (!canToggleSidebar || navigationRailWidth > 0) return null;
  return (
    <IconButton
      label="Toggle sidebar"
      keyboardBinding={KEYBOARD_SHORTCUTS.sidebar}
      size="iconXs"
      className="text-icon-stroke"
      analyticsId="toggle-sidebar"
      analyticsCategory="topbar"
      onClick={toggleSidebar}
    >
      <Icon name="IconSidebarSimpleLeftSquare" />
    </IconButton>
  );
}
