/** The spaces that this client has a page for. */
const SPACE_KEYS = ["pull_requests"] as const;

export type SpaceKey = (typeof SPACE_KEYS)[number];

export function isSpaceKey(key: string): key is SpaceKey {
  return SPACE_KEYS.some((known) => known === key);
}
