import { USER_KEY } from "@/client/core/storage/keys";
import { getStorageItem } from "@/client/core/storage/page-storage";

/** Raised on the window when the page wants builds of the other channel. */
export const RELEASE_CHANNEL_CHANGED_EVENT = "korvel-release-channel-changed";

/** The person whose pages are release candidates. `boot/release-candidate-route.js` reads it before anything loads. */
const ROUTE_KEY = "korvel-rc-route";

let isRcSelected = isRoutedToReleaseCandidate();

function isRoutedToReleaseCandidate(): boolean {
  const routedUserId = localStorage.getItem(ROUTE_KEY);
  return routedUserId !== null && getStorageItem<{ id: string }>({ key: USER_KEY })?.id === routedUserId;
}

/** Whether this page follows the builds of the release candidate, not the stable ones. */
export function isReleaseCandidateSelected(): boolean {
  return isRcSelected;
}

/** Lets this page follow a channel from now on, and the person's next pages start on it. */
export function selectServedChannel(isReleaseCandidate: boolean, userId: string | null): void {
  try {
    if (isReleaseCandidate && userId) localStorage.setItem(ROUTE_KEY, userId);
    else localStorage.removeItem(ROUTE_KEY);
  } catch {
    // Without room for it the next page loads the stable build first.
  }
  isRcSelected = isReleaseCandidate;
  window.dispatchEvent(new Event(RELEASE_CHANNEL_CHANGED_EVENT));
}
