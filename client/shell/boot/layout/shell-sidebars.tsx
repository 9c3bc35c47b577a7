import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { setTheme, useTheme } from "@/client/core/theme/theme";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { SettingsSidebar } from "@/client/shell/settings-nav/settings-sidebar";
import { HomeSidebar } from "@/client/shell/sidebar/menu/home-sidebar";
import { useSidebarModes } from "@/client/shell/sidebar/state/page-sidebar";

/** The sidebars of the window's areas: the one beside the page, and those that the navigation rail lets people peek at. */
export function ShellSidebars() {
  const { value } = useTheme();
  const { settings, home } = useSidebarModes();
  const hasRail = useSidebar().navigationRailWidth > 0;
  useKeyboardShortcuts(
    getShortcutBinding("toggleTheme", () => setTheme(value === "dark" ? "light" : "dark")),
  );
  return (
    <>
      {settings && <SettingsSidebar navigationRail={hasRail} />}
      {home && <HomeSidebar navigationRail={hasRail} peekOnly={home === "peek"} />}
    </>
  );
}
