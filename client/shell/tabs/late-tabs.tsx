import { Outlet } from "@tanstack/react-router";
import { lateModule, useLateModule } from "@/client/kit/late-module";

/** A browser has tabs of its own: its pages don't carry the code of ours. */
export const windowTabs = lateModule(() => import("./window-tabs"));

export function LateTabRouteSync() {
  const module = useLateModule(windowTabs);
  return module ? <module.TabRouteSync /> : null;
}

export function LateTabPages() {
  const module = useLateModule(windowTabs);
  return module ? <module.TabPages /> : <Outlet />;
}
