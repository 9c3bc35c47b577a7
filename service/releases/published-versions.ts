import { clientVersion } from "@/shared/env/version";
import type { TrialState } from "../trial-desk/trial-desk";

/** What releases are made of: the desktop client and the pages for browsers, each with a candidate ahead of it. */
export const RELEASE_KINDS = ["desktop", "desktop_candidate", "web", "web_candidate"] as const;
export type ReleaseKind = (typeof RELEASE_KINDS)[number];

/** The version of these sources, unless the trial desk has published another. */
export function publishedVersion({ releases }: TrialState, kind: ReleaseKind): string {
  return releases[kind] ?? clientVersion();
}
