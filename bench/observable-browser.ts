import { chmodSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { findChromium } from "@/tools/find-chromium.mjs";

const POLL_MS = 20;

/** The browser with a door for this measurement, whoever starts it. */
export function observableBrowser(folder: string): string {
  const program = join(folder, "browser");
  writeFileSync(program, `#!/bin/sh\nexec "${findChromium()}" --remote-debugging-port=0 "$@"\n`);
  chmodSync(program, 0o755);
  return program;
}

/** Where that door is, as the file in the browser's profile tells. */
export async function portIn(file: string): Promise<string> {
  for (;;) {
    try {
      const [port] = readFileSync(file, "utf8").split("\n");
      if (port) return port;
    } catch {
      // The browser writes it when it is ready.
    }
    await setTimeout(POLL_MS);
  }
}
