import { isDesktopApp } from "@/client/core/device/device";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { windowTabs } from "@/client/shell/boot/window-tabs";
import "./top-bar.css";

const topBar = lateModule(async () => {
  const [module] = await Promise.all([import("./top-bar"), windowTabs.load()]);
  return module;
});
if (isDesktopApp()) topBar.load().catch(() => {});

/** The top of the desktop client's window. Where a page hides the bar, a strip remains to drag the window by. */
export function TopBarPlace({ isBarShown }: { readonly isBarShown: boolean }) {
  const module = useLateModule(topBar);
  return isBarShown && module ? <module.TopBar /> : <div className="top-bar shrink-0" />;
}
