// What a window with tabs needs before it draws its first page.
export { TabRouteSync } from "./bar/tab-route-sync";
export { TabPages } from "./pages/tab-pages";
export { createTabStore } from "./store/tab-store";
export { provideTabs } from "./store/use-tabs";
