/*
 * Runs manifests through parsing, selection and the choice of a download together, as the update
 * check does. One table varies the system and the optional fields and expects a version with its
 * address; the other breaks a valid manifest one field at a time and expects parsing to throw.
 */
import { describe, expect, it } from "vitest";
import { type OsGatedRelease, readReleaseManifest } from "./release-manifest";
import {
  getDownloadUrlForCurrentPlatform,
  type RunningSystem,
  selectReleaseForCurrentSystem,
} from "./select-release";

const address = (name: string) => `https://downloads.korvel.example/${name}`;

/**
 * Holds just the required fields, so it is valid by itself and cases add the optional ones they
 * are about.
 */
const MANIFEST = {
  latestVersion: "1.1.0",
  latestDownloadUrl: address("mac"),
  latestReleaseNotes: "Faster",
  latestReleaseCandidateVersion: "1.2.0",
  latestReleaseCandidateDownloadUrl: address("mac-candidate"),
  latestReleaseCandidateReleaseNotes: "Faster still",
};

const MAC: RunningSystem = {
  platform: "darwin",
  version: "15.1",
  architecture: "arm64",
  isMsixPackage: false,
};
/**
 * Intel differs by architecture alone, which shows that the version is still chosen while the
 * address is missing.
 */
const INTEL_MAC = { ...MAC, architecture: "x64" };
const WINDOWS: RunningSystem = { ...INTEL_MAC, platform: "win32", version: "10.0.26100" };
const PACKAGE = { ...WINDOWS, isMsixPackage: true };

/**
 * The address carries both the version and the minimum system. In the case with two 1.3.0
 * releases, for 14 and for 15.1, both suit macOS 15.1 and the address alone tells which one won.
 */
const gated = (version: string, minimumOsVersion: string, platform = "darwin"): OsGatedRelease => ({
  platform,
  minimumOsVersion,
  version,
  releaseNotes: `For ${minimumOsVersion}`,
  downloads: { darwin: address(`${version}-for-${minimumOsVersion}`) },
});

/**
 * Undefined means that no release fits; a pair ending in undefined means that a release fits but
 * has no download for this system.
 */
function offer(system: RunningSystem, additions: object = {}) {
  const release = selectReleaseForCurrentSystem(
    readReleaseManifest({ ...MANIFEST, ...additions }).stable,
    system,
  );
  return release && [release.version, getDownloadUrlForCurrentPlatform(release.downloads, system)];
}

const windows = { darwin: address("mac"), win32: address("setup") };
const store = { darwin: address("mac"), win32Msix: address("package") };

describe("a manifest offers", () => {
  it.each([
    { name: "macOS its single version", system: MAC, expected: ["1.1.0", address("mac")] },
    { name: "an Intel Mac nothing to download", system: INTEL_MAC, expected: ["1.1.0", undefined] },
    { name: "Windows nothing without an installer", system: WINDOWS, expected: undefined },
    {
      name: "Windows the single version with its installer",
      system: WINDOWS,
      additions: { latestDownloads: windows },
      expected: ["1.1.0", address("setup")],
    },
    {
      name: "no version for a package alone",
      system: PACKAGE,
      additions: { latestDownloads: store },
      expected: undefined,
    },
    {
      name: "a package the version of Windows",
      system: PACKAGE,
      additions: { latestDownloads: store, latestVersions: { darwin: "1.1.0", win32: "1.0.9" } },
      expected: ["1.0.9", address("package")],
    },
    {
      name: "newer systems releases of their own, of equal ones the later",
      system: MAC,
      additions: {
        latestOsGatedReleases: [gated("1.3.0", "14"), gated("1.3.0", "15.1"), gated("1.0.0", "13")],
      },
      expected: ["1.3.0", address("1.3.0-for-15.1")],
    },
    {
      name: "older and other systems none of those",
      system: MAC,
      additions: { latestOsGatedReleases: [gated("1.3.0", "15.1.1"), gated("1.4.0", "10", "win32")] },
      expected: ["1.1.0", address("mac")],
    },
  ])("$name", ({ system, additions, expected }) => {
    expect(offer(system, additions)).toEqual(expected);
  });
});

// Each entry replaces a valid value. The undefined version overwrites the one from MANIFEST in the
// spread, so it stands for a missing required field.
it.each([
  { latestDownloadUrl: "http://downloads.korvel.example/mac" },
  { latestDownloads: { darwin: address("mac"), win32: "file:///setup.exe" } },
  { latestVersion: undefined },
  { latestOsGatedReleases: [gated("1.3.0", "newest")] },
])("a manifest with %o isn't one", (fault) => {
  expect(() => readReleaseManifest({ ...MANIFEST, ...fault })).toThrow();
});
