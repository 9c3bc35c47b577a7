/*
 * Loads the sidebars, the rail and the shortcuts as separate modules and keeps room for what will
 * stand beside the page. firstSidebars starts the likely ones as soon as this module runs;
 * ShellSidebars then picks by the sidebar modes, and each Late component renders its module or
 * what stands in until it arrives.
 */
import { isDesktopApp } from "@/client/core/device/device";
import { storedFeatures } from "@/client/core/features/features-store";
import { isSettingsPath } from "@/client/core/navigation/settings-area";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { USER_KEY } from "@/client/core/storage/keys";
import { setTheme, useTheme } from "@/client/core/theme/theme";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { useSidebarModes } from "@/client/shell/sidebar/state/page-sidebar";

/**
 * These handles are shared: load() in firstSidebars and useLateModule in the components work on
 * the same ones.
 */
const homeSidebar = lateModule(() => import("@/client/shell/sidebar/menu/home-sidebar"));
const settingsSidebar = lateModule(() => import("@/client/shell/settings-nav/settings-sidebar"));
const customizeSidebar = lateModule(() => import("@/client/shell/sidebar/customize/customize-sidebar"));
const navigationRail = lateModule(() => import("@/client/shell/sidebar/rail/navigation-rail"));
const shellShortcuts = lateModule(() => import("./shell-shortcuts"));

/**
 * The desktop client has its route in the hash: "#/home" gives "/home" after slice(1). It is read
 * once, so later navigation doesn't change it.
 */
const firstPath = isDesktopApp() ? window.location.hash.slice(1) : window.location.pathname;

/** What stands beside the first page. Signed-out visitors never need it. */
export const firstSidebars = Promise.allSettled([
  localStorage.getItem(USER_KEY) && homeSidebar.load(),
  localStorage.getItem(USER_KEY) && isSettingsPath(firstPath) && settingsSidebar.load(),
  storedFeatures().snapshot.features.navigation_rail && navigationRail.load(),
]);

/** The sidebars of the window's areas: the one beside the page, and those that the navigation rail lets people peek at. */
export function ShellSidebars() {
  const { value } = useTheme();
  const { settings, home, customize } = useSidebarModes();
  // A width above 0 counts as having a rail. The home and settings sidebars ask in the same way,
  // so they agree with what is drawn here.
  const hasRail = useSidebar().navigationRailWidth > 0;
  // Goes by the theme in use: "dark" turns to "light", and whatever else turns to "dark".
  useKeyboardShortcuts(
    getShortcutBinding("toggleTheme", () => setTheme(value === "dark" ? "light" : "dark")),
  );
  return (
    <>
      {hasRail && <LateNavigationRail />}
      {settings && <LateSettingsSidebar />}
      {home && <LateHomeSidebar peekOnly={home === "peek"} />}
      {customize && <LateCustomizeSidebar peekOnly={customize === "peek"} />}
    </>
  );
}

function LateHomeSidebar({ peekOnly }: { readonly peekOnly: boolean }) {
  const module = useLateModule(homeSidebar);
  const hasRail = useSidebar().navigationRailWidth > 0;
  // A sidebar that is only peeked at reserves nothing while it loads. Otherwise the placeholder
  // keeps the page from shifting once the module arrives.
  if (!module) return peekOnly ? null : <SidebarPlace />;
  return <module.HomeSidebar navigationRail={hasRail} peekOnly={peekOnly} />;
}

function LateSettingsSidebar() {
  const module = useLateModule(settingsSidebar);
  const hasRail = useSidebar().navigationRailWidth > 0;
  return module ? <module.SettingsSidebar navigationRail={hasRail} /> : <SidebarPlace />;
}

function LateCustomizeSidebar({ peekOnly }: { readonly peekOnly: boolean }) {
  const module = useLateModule(customizeSidebar);
  if (!module) return peekOnly ? null : <SidebarPlace />;
  return <module.CustomizeSidebar peekOnly={peekOnly} />;
}

function LateNavigationRail() {
  const module = useLateModule(navigationRail);
  // shrink-0 keeps the flex row from squeezing the placeholder, so the rail's width stays
  // reserved.
  return module ? <module.NavigationRail /> : <div className="w-(--navigation-rail-width) shrink-0" />;
}

/**
 * Needs no placeholder, but until the module is there its keys do nothing.
 */
export function LateShellShortcuts() {
  const module = useLateModule(shellShortcuts);
  return module ? <module.ShellShortcuts /> : null;
}

/** Keeps the page where it will stand. */
function SidebarPlace() {
  // On mobile nothing is reserved beside the page; elsewhere the width comes from the sidebar
  // context.
  const { width, isMobile } = useSidebar();
  return isMobile ? null : <div className="shrink-0" style={{ width }} />;
}
