import type { Platform, SystemInfo } from "@/host/platform/platform";

/** macOS runs a program from a read-only copy until the user has moved it out of where it was downloaded to. */
export function isAppTranslocated({
  system,
  application,
}: Pick<Platform, "system" | "application">): boolean {
  return system.name === "macos" && application.folders.application.includes("/AppTranslocation/");
}

/** Whether this user may install programs without somebody else's password. Who can't be asked counts as one who may. */
export async function checkMacAdmin(system: Pick<SystemInfo, "name" | "userGroups">): Promise<boolean> {
  if (system.name !== "macos") return true;
  try {
    return (await system.userGroups()).includes("admin");
  } catch {
    return true;
  }
}
