/*
 * Builds the address for the wanted channel, asks the service and passes on only an answer whose
 * shape has been checked. A failed request, an error status and a malformed body all reject, so a
 * caller gets a whole release or an exception.
 */
import { env } from "@/shared/env/page-env";
import {
  RELEASE_CANDIDATE_QUERY,
  SERVED_RELEASE_PATH,
  type ServedRelease,
} from "@/shared/releases/served-release";
import { isReleaseCandidateSelected } from "./served-channel";

/** Asks which build the service hands out to those who follow the channel. Fails with any answer that doesn't say. */
export async function fetchServedRelease(
  isReleaseCandidate = isReleaseCandidateSelected(),
): Promise<ServedRelease> {
  const address = new URL(SERVED_RELEASE_PATH, env.KORVEL_WEB_BASE_URL);
  if (isReleaseCandidate)
    address.searchParams.set(RELEASE_CANDIDATE_QUERY.name, RELEASE_CANDIDATE_QUERY.value);
  // A cached answer could name a build that is no longer served.
  const response = await fetch(address.href, { cache: "no-store" });
  if (!response.ok) throw new Error(`The served release can't be read: ${response.status}`);
  const release: unknown = await response.json();
  if (!isServedRelease(release)) throw new Error("The answer names no served release");
  return { version: release.version, channel: release.channel };
}

function isServedRelease(value: unknown): value is ServedRelease {
  // Destructuring null would throw; the empty object makes a null answer fail the check instead.
  const { version, channel } = (value ?? {}) as Partial<ServedRelease>;
  return typeof version === "string" && version !== "" && isChannel(channel);
}

export function isChannel(value: unknown): value is ServedRelease["channel"] {
  return value === "stable" || value === "release-candidate";
}
