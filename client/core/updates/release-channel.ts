import { atom, useAtomValue } from "jotai";

/** Which builds the signed-in person gets. Only the release-channel provider writes it. */
interface ReleaseChannel {
  /** May choose release candidates. */
  readonly eligible: boolean;
  readonly optedIn: boolean;
  /** Gets release candidates: may have them, and wants them. */
  readonly effectiveRc: boolean;
  readonly setOptedIn: (optedIn: boolean) => void;
}

export const releaseChannelAtom = atom<ReleaseChannel>({
  eligible: false,
  optedIn: false,
  effectiveRc: false,
  setOptedIn: () => {},
});

export function useReleaseChannel(): ReleaseChannel {
  return useAtomValue(releaseChannelAtom);
}
