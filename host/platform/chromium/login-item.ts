import { existsSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Application } from "../platform";

/** Whether the user wants the program at each login. A file beside its settings says so while it doesn't run. */
export function keptLoginItem(userData: string): Application["loginItem"] {
  const file = join(userData, "opens-at-login");
  return {
    isEnabled: () => existsSync(file),
    setEnabled(enabled) {
      if (enabled) writeFileSync(file, "");
      else rmSync(file, { force: true });
    },
    wasOpenedAtLogin: () => process.argv.includes("--opened-at-login"),
  };
}
