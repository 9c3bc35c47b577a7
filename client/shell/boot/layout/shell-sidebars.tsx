import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { setTheme, useTheme } from "@/client/core/theme/theme";
import { HomeSidebar } from "@/client/shell/sidebar/menu/home-sidebar";

/** The sidebars of the window's areas. */
export function ShellSidebars() {
  const { value } = useTheme();
  useKeyboardShortcuts(
    getShortcutBinding("toggleTheme", () => setTheme(value === "dark" ? "light" : "dark")),
  );
  return <HomeSidebar />;
}
