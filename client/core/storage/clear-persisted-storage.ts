import { ACCOUNT_SWITCH_KEY, ACCOUNT_SWITCH_ROUTE_KEY, WAITING_WORDS_PREFIX } from "./keys";

/** Layout and preferences belong to the machine and stay when a person signs out. */
export const PRESERVED_LOCAL_STORAGE_KEYS: readonly string[] = [
  "theme",
  "sidebarWidth",
  "canvas-panel-width",
  "canvas-library-docked",
  "canvas-library-collapsed-sections",
  "canvas-library-view",
  "root-sidebar-width",
  "navigation-rail-show-labels",
  "sidebar-expanded",
  "folder-collapsed-states",
  "folder-sidebar-width",
  "wiki-activity-pane-width",
  "tabs-state",
  "changelog-last-viewed",
  "test-call-completed",
  "meetings-import-notice-dismissed",
];

const TABS_STATE = /^tabs-state(:|$)/;
/** Each person's choice of the release-candidate channel. */
const RC_OPT_IN = /^korvel-rc-opt-in:/;

/** A switch under way must survive the clearing that it starts. */
const PRESERVED_SESSION_STORAGE_KEYS = [ACCOUNT_SWITCH_KEY, ACCOUNT_SWITCH_ROUTE_KEY];

/** What a sign-out removes from this page's storage. With `clearAll` nothing local stays. */
export function clearPersistedStorage(clearAll = false): void {
  if (clearAll) localStorage.clear();
  else clearPersonalItems();
  clearWindowStorage();
}

/** The part of it that no other window shares. */
export function clearWindowStorage(): void {
  const preserved = PRESERVED_SESSION_STORAGE_KEYS.map((key) => [key, sessionStorage.getItem(key)] as const);
  sessionStorage.clear();
  for (const [key, text] of preserved) {
    if (text !== null) sessionStorage.setItem(key, text);
  }
}

function isPreserved(key: string): boolean {
  return (
    PRESERVED_LOCAL_STORAGE_KEYS.includes(key) || RC_OPT_IN.test(key) || key.startsWith(WAITING_WORDS_PREFIX)
  );
}

function clearPersonalItems(): void {
  for (const key of Object.keys(localStorage)) {
    if (TABS_STATE.test(key)) forgetClosedTabs(key);
    else if (!isPreserved(key)) localStorage.removeItem(key);
  }
}

interface WindowTabs {
  closedTabs?: unknown[];
}

interface StoredTabs extends WindowTabs {
  version?: number;
  byUserId?: Record<string, WindowTabs>;
  unowned?: WindowTabs | null;
}

/** Open tabs wait for their owner's return; what was closed is nobody else's to reopen. */
function forgetClosedTabs(key: string): void {
  const stored = parseTabs(localStorage.getItem(key));
  if (!stored) return;
  const states = stored.version === 2 ? [...Object.values(stored.byUserId ?? {}), stored.unowned] : [stored];
  const withHistory = states.filter((state) => state?.closedTabs && state.closedTabs.length > 0);
  if (withHistory.length === 0) return;
  for (const state of withHistory) if (state) state.closedTabs = [];
  localStorage.setItem(key, JSON.stringify(stored));
}

/** Text that doesn't parse holds no history that anybody could reopen. */
function parseTabs(text: string | null): StoredTabs | null {
  try {
    const value: unknown = JSON.parse(text ?? "null");
    return typeof value === "object" ? value : null;
  } catch {
    return null;
  }
}
