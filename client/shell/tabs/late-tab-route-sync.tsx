import { lateModule, useLateModule } from "@/client/kit/late-module";

/** A browser has tabs of its own: its pages don't carry the code of ours. */
export const tabRouteSync = lateModule(() => import("./bar/tab-route-sync"));

export function LateTabRouteSync() {
  const module = useLateModule(tabRouteSync);
  return module ? <module.TabRouteSync /> : null;
}
