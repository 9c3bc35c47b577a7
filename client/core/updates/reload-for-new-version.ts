import { RELEASE_CANDIDATE_QUERY } from "@/shared/releases/served-release";
import { isReleaseCandidateSelected } from "./served-channel";

/** Loads the build that the service now hands out on the selected channel, at this address or another of the app's. */
export function reloadForNewVersion(
  target = window.location.href,
  page: Pick<Location, "href" | "replace" | "reload"> = window.location,
): void {
  const address = new URL(target, page.href);
  const { name, value } = RELEASE_CANDIDATE_QUERY;
  if (isReleaseCandidateSelected()) address.searchParams.set(name, value);
  else address.searchParams.delete(name);
  // The address that the page has already would only move it to a place in the same page.
  if (address.href === page.href) page.reload();
  else page.replace(address.href);
}
