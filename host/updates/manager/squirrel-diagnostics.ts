/*
 * Gathers what can be read about the macOS installer into one plain object for logs and crash
 * reports. `collectSquirrelDiagnostics` checks the installer's program and cache folder, and takes
 * the ends of its logs from `readLogTail`. Neither lets a file error out: the first answers with
 * an object that holds the error, the second with null.
 */
import { closeSync, existsSync, openSync, readdirSync, readSync, statSync } from "node:fs";
import { join } from "node:path";
import type { Platform } from "@/host/platform/platform";
import { isAppTranslocated } from "./mac-installation";

const BUNDLE_ID = "com.daduredi.korvel-test";
const TAIL_LINES = 100;
const BLOCK_BYTES = 8192;
const NEWLINE = 10;

/** What the macOS installer left behind: why an update didn't take. */
export function collectSquirrelDiagnostics(platform: Pick<Platform, "application" | "system">): object {
  try {
    const { application, home } = platform.application.folders;
    // Two levels up from the application folder: `Contents/Resources/app` would lead to
    // `Contents/Frameworks`.
    const framework = join(application, "../..", "Frameworks/Squirrel.framework");
    const shipIt = join(framework, "Resources/ShipIt");
    const cache = join(home, "Library/Caches", `${BUNDLE_ID}.ShipIt`);
    // Looked up first, because reading the mode or the entries of a missing path throws, and that
    // would cost the whole report.
    const hasShipItBinary = existsSync(shipIt);
    const hasShipItCacheDir = existsSync(cache);
    return {
      appPath: application,
      bundleId: BUNDLE_ID,
      isTranslocated: isAppTranslocated(platform),
      osRelease: platform.system.release,
      hasSquirrelFramework: existsSync(framework),
      hasShipItBinary,
      shipItBinaryMode: hasShipItBinary ? (statSync(shipIt).mode & 0o777).toString(8) : null,
      hasShipItCacheDir,
      shipItCacheContents: hasShipItCacheDir ? readdirSync(cache) : null,
      shipItStdoutTail: readLogTail(join(cache, "ShipIt_stdout.log"), TAIL_LINES),
      shipItStderrTail: readLogTail(join(cache, "ShipIt_stderr.log"), TAIL_LINES),
      shipItStatePlistTail: readLogTail(join(cache, "ShipItState.plist"), TAIL_LINES),
    };
  } catch (error) {
    // Returned, not thrown, so that a caller reporting a failed update can finish its own work.
    return { diagnosticsError: String(error) };
  }
}

/** The last lines of a file, read from its end: such logs grow for years. */
export function readLogTail(path: string, lineCount: number): string | null {
  let file: number | undefined;
  try {
    file = openSync(path, "r");
    const blocks: Buffer[] = [];
    let start = statSync(path).size;
    if (start === 0) return null;
    // Goes on until one newline more than `lineCount` is found, or the start of the file is
    // reached. For 100 lines it stops at 101 or more, so the first piece, which may be cut in the
    // middle, falls outside the slice below.
    for (let newlines = 0; start > 0 && newlines <= lineCount; ) {
      const block = Buffer.alloc(Math.min(BLOCK_BYTES, start));
      // Reads backwards: a file of 10,000 bytes gives 8,192 bytes from position 1,808, then 1,808
      // bytes from 0. Each block is put in front of the others to keep the file's order.
      start -= block.length;
      readSync(file, block, 0, block.length, start);
      blocks.unshift(block);
      // Bytes can be counted before decoding, since UTF-8 never uses this value inside a longer
      // character.
      newlines += block.filter((byte) => byte === NEWLINE).length;
    }
    // Joined before decoding, as a character may lie across two blocks. A newline at the end of
    // the file leaves an empty last piece, which counts as one of the lines.
    return Buffer.concat(blocks).toString("utf8").split("\n").slice(-lineCount).join("\n");
  } catch {
    // There is no such file, or the installer writes it right now.
    return null;
  } finally {
    // Runs for the early return on an empty file too. `file` is undefined only when opening
    // failed.
    if (file !== undefined) closeSync(file);
  }
}
