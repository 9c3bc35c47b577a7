/*
 * Builds the update document from the trial desk's state. Each of the four release kinds is
 * resolved to a version separately, and the two desktop versions are then spread over version,
 * note and download fields, so that the fields of one channel agree with each other.
 */
import type { TrialState } from "../trial-desk/trial-desk";
import { publishedVersion } from "./published-versions";

/** Nothing lies there: the desktop client only plays its updates. */
const DOWNLOADS = "https://downloads.korvel.example";

/** The document in which the desktop client finds its releases. */
export function releaseManifest(state: TrialState) {
  const stable = publishedVersion(state, "desktop");
  // Doesn't fall back to the stable version: if only "desktop" is published as 1.5.0, this is
  // still the client's own version.
  const candidate = publishedVersion(state, "desktop_candidate");
  return {
    latestVersion: stable,
    latestDownloadUrl: downloads(stable).darwin,
    latestReleaseNotes: `Korvel ${stable}`,
    latestVersions: { darwin: stable, win32: stable },
    latestDownloads: downloads(stable),
    latestReleaseCandidateVersion: candidate,
    latestReleaseCandidateDownloadUrl: downloads(candidate).darwin,
    latestReleaseCandidateReleaseNotes: `Korvel ${candidate}, for those who try it first`,
    latestReleaseCandidateVersions: { darwin: candidate, win32: candidate },
    latestReleaseCandidateDownloads: downloads(candidate),
    latestWebVersion: publishedVersion(state, "web"),
    latestReleaseCandidateWebVersion: publishedVersion(state, "web_candidate"),
  };
}

/**
 * The version is a folder in each path, as in "/1.5.0/Korvel-arm64.zip". The manifest's single
 * download fields use the `darwin` entry.
 */
function downloads(version: string) {
  return {
    darwin: `${DOWNLOADS}/${version}/Korvel-arm64.zip`,
    darwinX64: `${DOWNLOADS}/${version}/Korvel-x64.zip`,
    win32: `${DOWNLOADS}/${version}/windows`,
    win32Msix: `${DOWNLOADS}/${version}/Korvel.msix`,
  };
}
