/*
 * Asks the release manifest whether a channel has something newer than the running version. The
 * manifest is fetched afresh, validated, narrowed to the release that fits the system, and then to
 * a download address. A result without a version and address means no update, while undefined
 * means that the question couldn't be answered.
 */
import type { Log } from "@/host/logging/log";
import type { VersionInfo } from "@/shared/bridge/payloads/updates";
import { SECOND_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";
import { limitAnswer } from "@/shared/service-client/limit-answer";
import { readReleaseManifest } from "./release-manifest";
import {
  getDownloadUrlForCurrentPlatform,
  type RunningSystem,
  selectReleaseForCurrentSystem,
} from "./select-release";
import { compareAppVersions } from "./version-order";

const MANIFEST_LIMIT_MS = 30 * SECOND_MS;
/**
 * 1,048,576 bytes, the most that limitAnswer is told to accept.
 */
const MANIFEST_MAX_BYTES = 2 ** 20;
const HEADERS = { "Cache-Control": "no-cache, no-store, must-revalidate", Pragma: "no-cache" };

export const NO_UPDATE: Readonly<VersionInfo> = { isUsingRC: false, updateDownloaded: false };

/** What a channel has for this system. Undefined without a manifest that can be read: that is no news. */
export async function getLatestVersionInfo(
  isReleaseCandidate: boolean,
  system: RunningSystem,
  log: Log,
): Promise<VersionInfo | undefined> {
  log.debug("Fetching latest app version info");
  try {
    const { stable, candidate } = readReleaseManifest(await fetchManifest());
    const stableRelease = selectReleaseForCurrentSystem(stable, system);
    const target = isReleaseCandidate ? selectReleaseForCurrentSystem(candidate, system) : stableRelease;
    // Judged against the stable release whichever channel was asked for: running 1.2.0 while
    // stable is 1.1.0 gives true, and running 1.1.0 gives false.
    const isUsingRC = stableRelease !== undefined && compareAppVersions(stableRelease.version, env.VERSION);
    const info: VersionInfo = { ...NO_UPDATE, isUsingRC };
    if (!target || !compareAppVersions(env.VERSION, target.version)) return info;

    const address = getDownloadUrlForCurrentPlatform(target.downloads, system);
    if (address === undefined) {
      // A newer release without a file for this system counts as no update, so callers never get a
      // version that lacks an address.
      const kind = isReleaseCandidate ? "release candidate" : "stable";
      const { platform, architecture: arch } = system;
      log.info(`No ${kind} download available for current platform`, { platform, arch });
      return info;
    }
    return {
      ...info,
      availableUpdateVersion: target.version,
      availableUpdateUrl: address,
      availableUpdateChangelog: target.releaseNotes,
    };
  } catch (error) {
    // Network failures, timeouts, bad statuses and manifests that don't fit all end here, so
    // callers needn't catch them.
    log.error("Error fetching latest version from manifest.json", error);
    return undefined;
  }
}

async function fetchManifest(): Promise<unknown> {
  const response = await fetch(env.RELEASE_MANIFEST_URL, {
    headers: { ...HEADERS, "User-Agent": env.USER_AGENT },
    signal: AbortSignal.timeout(MANIFEST_LIMIT_MS),
  });
  // fetch resolves for statuses such as 404 too, so they have to be turned into errors by hand.
  if (!response.ok) throw new Error(`Failed to fetch manifest.json: ${response.status}`);
  return limitAnswer(response, MANIFEST_MAX_BYTES, new Error("manifest.json is too long")).json();
}
