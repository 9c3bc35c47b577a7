/*
 * Stands in for the tab code while its module loads: no route sync yet, and the router's plain
 * outlet as page.
 */
import { Outlet } from "@tanstack/react-router";
import { useLateModule } from "@/client/kit/late-module";
import { windowTabs } from "@/client/shell/boot/window-tabs";

export function LateTabRouteSync() {
  const module = useLateModule(windowTabs);
  return module ? <module.TabRouteSync /> : null;
}

export function LateTabPages() {
  const module = useLateModule(windowTabs);
  return module ? <module.TabPages /> : <Outlet />;
}
