import { atom, useAtomValue } from "jotai";

interface WebUpdate {
  /** The build that a reload brings; null while the page is the newest. */
  readonly availableVersion: string | null;
  readonly isReleaseCandidate: boolean;
}

export const NO_WEB_UPDATE: WebUpdate = { availableVersion: null, isReleaseCandidate: false };

/** What is known of the pages that the service hands out now. Only the web-update provider writes it. */
export const webUpdateAtom = atom(NO_WEB_UPDATE);

export function useWebUpdate(): WebUpdate {
  return useAtomValue(webUpdateAtom);
}
