/*
 * Defines the shape that a release manifest must have and turns its flat fields into two channels
 * of the same form, stable and candidate. Parsing comes first, so the code that selects a release
 * can rely on https addresses and numeric system versions. The completing step then merges the
 * older single fields with the optional ones per platform.
 */
import { z } from "zod";

const text = z.string();
const download = z.url({ protocol: /^https$/, error: "A download needs an https address" });
/**
 * When versions are given per platform, macOS must be among them; Windows may be left out, which
 * completed handles.
 */
const versions = z.object({ darwin: text, win32: text.optional() });
const someDownloads = z.object({
  darwin: download.optional(),
  darwinX64: download.optional(),
  win32: download.optional(),
  win32Msix: download.optional(),
});
const downloads = someDownloads.extend({ darwin: download });
/**
 * The pattern admits "14" and "15.1.1" but not "newest". The comparison of system versions turns
 * each part into a number, and a word would become NaN.
 */
const osGatedRelease = z.object({
  platform: text,
  minimumOsVersion: text.regex(/^\d+(\.\d+)*$/),
  version: text,
  releaseNotes: text,
  downloads: someDownloads,
});

/**
 * A gated list that is missing becomes an empty one, so selection can loop without a check.
 */
const releaseManifest = z.object({
  latestVersion: text,
  latestDownloadUrl: download,
  latestReleaseNotes: text,
  latestVersions: versions.optional(),
  latestDownloads: downloads.optional(),
  latestReleaseCandidateVersion: text,
  latestReleaseCandidateDownloadUrl: download,
  latestReleaseCandidateReleaseNotes: text,
  latestReleaseCandidateVersions: versions.optional(),
  latestReleaseCandidateDownloads: downloads.optional(),
  latestOsGatedReleases: z.array(osGatedRelease).default([]),
  latestReleaseCandidateOsGatedReleases: z.array(osGatedRelease).default([]),
  latestWebVersion: text.optional(),
  latestReleaseCandidateWebVersion: text.optional(),
});

type ReleaseVersions = z.infer<typeof versions>;
/** By what they run on; "win32Msix" is the package of the Windows store. */
export type ReleaseDownloads = z.infer<typeof someDownloads>;
/** Only for systems of a certain version or newer. */
export type OsGatedRelease = z.infer<typeof osGatedRelease>;

/** What one channel offers to every system, and to newer ones. */
export interface ChannelReleases {
  /**
   * Partial because a platform without a version has no general release in this channel.
   */
  readonly versions: Partial<ReleaseVersions>;
  readonly downloads: ReleaseDownloads;
  readonly releaseNotes: string;
  readonly osGatedReleases: readonly OsGatedRelease[];
}

/** Throws when the document doesn't fit. */
export function readReleaseManifest(document: unknown): {
  stable: ChannelReleases;
  candidate: ChannelReleases;
} {
  const manifest = releaseManifest.parse(document);
  return {
    stable: {
      ...completed(
        manifest.latestVersion,
        manifest.latestDownloadUrl,
        manifest.latestVersions,
        manifest.latestDownloads,
      ),
      releaseNotes: manifest.latestReleaseNotes,
      osGatedReleases: manifest.latestOsGatedReleases,
    },
    candidate: {
      ...completed(
        manifest.latestReleaseCandidateVersion,
        manifest.latestReleaseCandidateDownloadUrl,
        manifest.latestReleaseCandidateVersions,
        manifest.latestReleaseCandidateDownloads,
      ),
      releaseNotes: manifest.latestReleaseCandidateReleaseNotes,
      osGatedReleases: manifest.latestReleaseCandidateOsGatedReleases,
    },
  };
}

/** The single version and download are those of macOS. Windows has the version only with an installer to go with it. */
function completed(
  version: string,
  address: string,
  versions: ReleaseVersions | undefined,
  downloads: ReleaseDownloads | undefined,
): Pick<ChannelReleases, "versions" | "downloads"> {
  // With "1.1.0" and a win32 download, Windows gets 1.1.0. With only a win32Msix download it gets
  // no version, unless the manifest names one for win32, such as "1.0.9".
  const win32 = versions?.win32 ?? (downloads?.win32 ? version : undefined);
  // The key win32 is left out when there is no version. The downloads are spread last, so their
  // darwin address replaces the single one.
  return {
    versions: { darwin: versions?.darwin ?? version, ...(win32 !== undefined && { win32 }) },
    downloads: { darwin: address, ...downloads },
  };
}
