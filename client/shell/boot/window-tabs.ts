import { appBridge } from "@/client/core/bridge/app-bridge";
import * as pageStorage from "@/client/core/storage/page-storage";
import { lateModule } from "@/client/kit/late-module";

/** The window's tabs, made once, with the code of their views. A browser has tabs of its own and loads none of it. */
export const windowTabs = lateModule(async () => {
  const { createTabStore, provideTabs, ...views } = await import("@/client/shell/tabs/window-tabs");
  const store = createTabStore(pageStorage, appBridge);
  provideTabs(store);
  return { ...views, store };
});
