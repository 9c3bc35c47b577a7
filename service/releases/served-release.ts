import { RELEASE_CANDIDATE_QUERY, type ServedRelease } from "@/shared/releases/served-release";
import type { TrialState } from "../trial-desk/trial-desk";
import { publishedVersion } from "./published-versions";

/** The build that a request for a page, or for the news of it, is about. */
export function servedRelease(state: TrialState, url: string): ServedRelease {
  const query = new URLSearchParams(url.split("?").slice(1).join("?"));
  const isCandidate = query.get(RELEASE_CANDIDATE_QUERY.name) === RELEASE_CANDIDATE_QUERY.value;
  return {
    version: publishedVersion(state, isCandidate ? "web_candidate" : "web"),
    channel: isCandidate ? "release-candidate" : "stable",
  };
}
