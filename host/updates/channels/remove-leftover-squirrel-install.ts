import { existsSync } from "node:fs";
import { rm } from "node:fs/promises";
import { join } from "node:path";
import type { Log } from "@/host/logging/log";
import type { Programs } from "@/host/platform/platform";

const RETRIES = { maxRetries: 3, retryDelay: 500 };

/**
 * Removes the client that an installer once brought, now that Windows keeps it as a package. `localData` is where
 * Windows has programs keep what belongs to one user.
 */
export function removeLeftoverSquirrelInstall(
  localData: string | undefined,
  programs: Programs,
  log: Log,
): void {
  if (!localData) return;
  const squirrelRoot = join(localData, "Korvel");
  const updateExe = join(squirrelRoot, "Update.exe");
  if (!existsSync(updateExe)) return;

  const deleteRoot = () =>
    rm(squirrelRoot, { recursive: true, force: true, ...RETRIES }).then(
      () => log.info("Deleted Squirrel leftovers", { squirrelRoot }),
      (error) => log.warn("Failed to delete Squirrel leftovers", { error }),
    );
  // Uninstalled already, but for its files.
  if (existsSync(join(squirrelRoot, ".dead"))) {
    void deleteRoot();
    return;
  }
  log.info("Removing leftover Squirrel install", { updateExe });
  const uninstall = programs.start(updateExe, ["--uninstall", "-s"], { detached: true });
  uninstall.on("error", ({ error }) => log.error("Squirrel uninstall failed to start", error));
  uninstall.on("exit", ({ code }) => {
    log.info("Squirrel uninstall finished", { code });
    if (code === 0) void deleteRoot();
  });
}
