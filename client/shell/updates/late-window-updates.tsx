/*
 * Loads the component that follows releases as a separate chunk, renders nothing until it has
 * arrived, and tells it whether to show a toast.
 */
import { isDesktopApp } from "@/client/core/device/device";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";

const updates = lateModule(() => import("./window-updates"));

/** Nothing about releases is as urgent as the window itself. */
export function LateWindowUpdates({ hasSidebar }: { readonly hasSidebar: boolean }) {
  const module = useLateModule(updates);
  const { navigationRailWidth } = useSidebar();
  // A rail of any width rules the toast out.
  const hasToast = !isDesktopApp() && hasSidebar && navigationRailWidth === 0;
  return module ? <module.WindowUpdates hasToast={hasToast} /> : null;
}
