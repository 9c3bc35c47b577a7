/** The web build that the service hands out to those who follow a channel. */
export interface ServedRelease {
  readonly version: string;
  readonly channel: "stable" | "release-candidate";
}

/** Answers a ServedRelease: the stable one, or with `RELEASE_CANDIDATE_QUERY` the candidate. */
export const SERVED_RELEASE_PATH = "/app-releases/served.json";

/** The name of the page's `meta` element that says which build it is. */
export const PAGE_VERSION_META = "korvel-version";

/** In a page's address it asks for the build of the release candidate. */
export const RELEASE_CANDIDATE_QUERY = { name: "korvel_rc", value: "1" } as const;
