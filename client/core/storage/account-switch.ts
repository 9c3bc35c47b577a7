import { atom, getDefaultStore } from "jotai";
import type { CurrentUser } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { isDesktopApp } from "@/client/core/device/device";
import { sessionAtom } from "@/client/core/session/session";
import { systemClock } from "@/shared/clock";
import { clearPersistedStorage, clearWindowStorage } from "./clear-persisted-storage";
import { ACCOUNT_SWITCH_KEY, ACCOUNT_SWITCH_ROUTE_KEY, USER_KEY } from "./keys";
import { getStorageItem, setStorageItem } from "./page-storage";
import { setWordsAside } from "./waiting-words";

/** The account that a window is about to show. */
export interface AccountSwitchTarget {
  readonly userId: string;
  readonly email?: string;
  readonly organizationName?: string | null;
  readonly organizationIconUrl?: string | null;
  /** The reloaded window reopens that person's tabs. */
  readonly restoreTabs?: boolean;
}

/** An account switch under way. It outlives the reload that the switch ends with. */
export interface AccountSwitchMarker extends AccountSwitchTarget {
  /** Milliseconds since 1970. */
  readonly startedAt: number;
  /** The window is about to reload, or is reloading, into the account. */
  readonly reloading: boolean;
}

/** An older switch has failed silently. The page's boot script goes by the same figure. */
const MARKER_LIFETIME_MS = 15_000;

/** The switch under way, for views. */
export const accountSwitchAtom = atom<AccountSwitchMarker | null>(liveMarker());

export function beginAccountSwitch(target: AccountSwitchTarget, { preserveRoute = false } = {}): void {
  storeRouteMarker(preserveRoute ? { userId: target.userId } : null);
  storeMarker({ ...target, startedAt: systemClock.now(), reloading: false });
}

export function markAccountSwitchReloading(): void {
  const marker = liveMarker();
  if (marker) storeMarker({ ...marker, reloading: true });
}

export function clearAccountSwitch({ clearRoute = false } = {}): void {
  if (clearRoute) storeRouteMarker(null);
  storeMarker(null);
}

/** Whether the window keeps its route into this person's account. True once only. */
export function consumeAccountSwitchRoute(userId: string): boolean {
  const marker = getStorageItem<{ userId?: string }>({
    key: ACCOUNT_SWITCH_ROUTE_KEY,
    storageType: "sessionStorage",
  });
  if (!marker || (marker.userId !== undefined && marker.userId !== userId)) return false;
  storeRouteMarker(null);
  return true;
}

/** Tells the other tabs of this site which account the browser uses now. */
export function broadcastAccountSwitch(target: AccountSwitchTarget): void {
  tabsChannel()?.postMessage({ target });
}

/** Tells them that this browser's session has ended. */
export function broadcastSignOut(): void {
  tabsChannel()?.postMessage({ hasSignedOut: true });
}

interface TabMessage {
  readonly target?: AccountSwitchTarget | null;
  readonly hasSignedOut?: boolean;
}

let isListening = false;

/** Lets this tab follow when another one signs in, switches accounts or signs out. */
export function listenForAccountSwitch(): void {
  const channel = tabsChannel();
  if (!channel || isListening) return;
  isListening = true;
  channel.addEventListener("message", ({ data }: MessageEvent<TabMessage | null>) => {
    if (data?.hasSignedOut) appEvents.emit("sign-out");
    if (typeof data?.target !== "object" || data.target === null) return;
    const { user, isLoading } = getDefaultStore().get(sessionAtom);
    const isFindingOut = user === null && isLoading;
    if (!isFindingOut && user?.id !== data.target.userId) followAccountSwitch(data.target);
  });
}

/** Loads this tab anew, where it is, as the account that the browser uses now. */
export function followAccountSwitch(target: AccountSwitchTarget): void {
  beginAccountSwitch(target);
  markAccountSwitchReloading();
  // Tabs share what is stored. A late one must not clear what the new account has stored by now.
  const storedUser = getStorageItem<CurrentUser>({ key: USER_KEY });
  if (storedUser?.id === target.userId) clearWindowStorage();
  else {
    setWordsAside();
    clearPersistedStorage();
  }
  window.location.reload();
}

let channel: BroadcastChannel | undefined;

/** None in the desktop client, where the host switches accounts for every window. */
function tabsChannel(): BroadcastChannel | undefined {
  if (isDesktopApp() || !("BroadcastChannel" in globalThis)) return undefined;
  channel ??= new BroadcastChannel("korvel-account-switch");
  return channel;
}

function liveMarker(): AccountSwitchMarker | null {
  const marker = getStorageItem<AccountSwitchMarker>({
    key: ACCOUNT_SWITCH_KEY,
    storageType: "sessionStorage",
  });
  return marker && systemClock.now() - marker.startedAt <= MARKER_LIFETIME_MS ? marker : null;
}

function storeMarker(marker: AccountSwitchMarker | null): void {
  setStorageItem({ key: ACCOUNT_SWITCH_KEY, value: marker, storageType: "sessionStorage" });
  getDefaultStore().set(accountSwitchAtom, marker);
}

function storeRouteMarker(marker: { readonly userId: string } | null): void {
  setStorageItem({ key: ACCOUNT_SWITCH_ROUTE_KEY, value: marker, storageType: "sessionStorage" });
}
