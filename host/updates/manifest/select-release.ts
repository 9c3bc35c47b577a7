/*
 * Picks the release that the running system can use and the file to download for it. The
 * platform's own description is first turned into the names that manifests use; selection then
 * weighs the general release against those gated by system version. Version and address are looked
 * up separately, so a release can be picked that has no download for the architecture.
 */
import type { Platform } from "@/host/platform/platform";
import type { ChannelReleases, ReleaseDownloads } from "./release-manifest";
import { compareAppVersions, compareOsVersions } from "./version-order";

/** What decides which release fits. */
export interface RunningSystem {
  /** By the name that manifests use. */
  readonly platform: "darwin" | "win32" | "linux";
  readonly version: string;
  /** "arm64", "x64" */
  readonly architecture: string;
  readonly isMsixPackage: boolean;
}

export interface Release {
  readonly version: string;
  readonly downloads: ReleaseDownloads;
  readonly releaseNotes: string;
}

const PLATFORM_NAMES = { macos: "darwin", windows: "win32", linux: "linux" } as const;

export function runningSystem({
  system,
  application,
}: Pick<Platform, "system" | "application">): RunningSystem {
  return {
    platform: PLATFORM_NAMES[system.name],
    version: system.version,
    architecture: system.architecture,
    isMsixPackage: isWindowsMsixBuild({ system, application }),
  };
}

/** Windows keeps the programs of such packages in a folder of that name, and no others. */
export function isWindowsMsixBuild({
  system,
  application,
}: Pick<Platform, "system" | "application">): boolean {
  // Accepts either slash and ignores case, but needs the folder's full name between two
  // separators.
  return system.name === "windows" && /[\\/]WindowsApps[\\/]/i.test(application.executable);
}

/** The newest release of a channel that this system can run. Of equal ones the later in the list. */
export function selectReleaseForCurrentSystem(
  { versions, downloads, releaseNotes, osGatedReleases }: ChannelReleases,
  system: RunningSystem,
): Release | undefined {
  const version = getVersionForCurrentPlatform(versions, system);
  // A platform without a general version starts with no pick, so a fitting gated release can still
  // become the first.
  let pick: Release | undefined = version === undefined ? undefined : { version, downloads, releaseNotes };
  for (const gated of osGatedReleases) {
    if (gated.platform !== system.platform) continue;
    // On 15.1 a minimum of 15.1.1 is skipped, since the absent third part counts as 0; a minimum
    // of 15.1 is met.
    if (compareOsVersions(system.version, gated.minimumOsVersion) < 0) continue;
    // Replaces the pick unless the gated version is older, which is how an equal one later in the
    // list wins.
    if (!pick || !compareAppVersions(gated.version, pick.version)) pick = gated;
  }
  return pick;
}

function getVersionForCurrentPlatform(
  versions: ChannelReleases["versions"],
  { platform }: RunningSystem,
): string | undefined {
  // The manifest's general versions have no entry for Linux.
  return platform === "linux" ? undefined : versions[platform];
}

export function getDownloadUrlForCurrentPlatform(
  downloads: ReleaseDownloads,
  { platform, architecture, isMsixPackage }: RunningSystem,
): string | undefined {
  if (platform === "win32") return isMsixPackage ? downloads.win32Msix : downloads.win32;
  if (platform !== "darwin") return undefined;
  if (architecture === "arm64") return downloads.darwin;
  // An Intel Mac gets its own file or none, and never the arm64 one.
  return architecture === "x64" ? downloads.darwinX64 : undefined;
}
