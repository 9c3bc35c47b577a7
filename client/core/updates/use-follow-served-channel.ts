import { useEffect, useRef } from "react";
import { env } from "@/shared/env/page-env";
import type { ServedRelease } from "@/shared/releases/served-release";
import { fetchServedRelease } from "./fetch-served-release";
import { reloadForNewVersion } from "./reload-for-new-version";
import { selectServedChannel } from "./served-channel";

/** Session storage: the version for which the page has reloaded by itself, for each channel. */
const RELOADED_KEY = "korvel-reloaded-for";

interface FollowedChannel {
  readonly isEnabled: boolean;
  readonly userId: string | null;
  readonly isReleaseCandidate: boolean;
}

/** Leads a page in a browser to the build of its person's channel. */
export function useFollowServedChannel(
  { isEnabled, userId, isReleaseCandidate }: FollowedChannel,
  reload: () => void = reloadForNewVersion,
): void {
  const followed = useRef<boolean>(undefined);
  useEffect(() => {
    if (!isEnabled) return undefined;
    let isCurrent = true;
    const isChange = followed.current !== undefined && followed.current !== isReleaseCandidate;
    followed.current = isReleaseCandidate;
    selectServedChannel(isReleaseCandidate, userId);
    fetchServedRelease(isReleaseCandidate).then(
      (release) => {
        const expected = isReleaseCandidate ? "release-candidate" : "stable";
        if (!isCurrent || release.channel !== expected) return;
        // A choice made in another tab must not cost what was written here. The button that shows then reloads.
        if (isChange && !document.hasFocus()) return;
        if (mustReloadFor(release)) reload();
      },
      // The page stays as it is; the checks for newer builds ask again.
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [isEnabled, userId, isReleaseCandidate, reload]);
}

function mustReloadFor({ version, channel }: ServedRelease): boolean {
  const key = `${RELOADED_KEY}:${channel}`;
  if (version === env.VERSION) {
    sessionStorage.removeItem(key);
    return false;
  }
  // A stale copy somewhere on the way may bring the old build again: that must not go on without end. Nor does a
  // reload interrupt somebody who is writing.
  if (sessionStorage.getItem(key) === version || isSomebodyWriting()) return false;
  sessionStorage.setItem(key, version);
  return true;
}

function isSomebodyWriting(): boolean {
  const field = document.activeElement;
  if (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) return field.value !== "";
  return field instanceof HTMLElement && field.isContentEditable && field.textContent !== "";
}
