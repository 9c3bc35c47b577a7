import { version as manifestVersion } from "@/package.json";

export { manifestVersion };

const DEVELOPMENT_SUFFIX = "-dev";

export function clientVersion(today = new Date()): string {
  return deriveClientVersion(manifestVersion, today.toISOString().slice(0, 10).replaceAll("-", ""));
}

/** Release versions stand as they are; a development version takes the day's date, so that it sorts among them. */
export function deriveClientVersion(version: string, date: string): string {
  if (!version.endsWith(DEVELOPMENT_SUFFIX)) return version;
  if (!/^\d{8}$/.test(date)) throw new Error(`Invalid UTC date "${date}", expected YYYYMMDD`);
  return `${version.slice(0, -DEVELOPMENT_SUFFIX.length)}-s${date}.0`;
}
