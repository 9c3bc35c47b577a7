import type { SystemInfo } from "@/host/platform/platform";

/** The first macOS that lets programs hear what others play. */
const MIN_MACOS = [14, 2] as const;

/** On Windows pages record. Elsewhere nothing does. */
export function isRecordingPossible({ name, version }: Pick<SystemInfo, "name" | "version">): boolean {
  if (name !== "macos") return name === "windows";
  const [major = 0, minor = 0] = version.split(".").map(Number);
  return major > MIN_MACOS[0] || (major === MIN_MACOS[0] && minor >= MIN_MACOS[1]);
}
