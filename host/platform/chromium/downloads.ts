/*
 * Fetches an address for a page, streams the answer into the downloads folder and reports the
 * outcome as a notification. The page hears of the download before anything is written, so a
 * listener can still replace the name taken from the final address. That name is then cleaned and
 * numbered until it is free. A failed fetch or write reaches the caller only as the notification.
 */
import { createWriteStream, existsSync, mkdirSync } from "node:fs";
import { rm } from "node:fs/promises";
import { basename, extname, join } from "node:path";
import { Readable } from "node:stream";
import { pipeline } from "node:stream/promises";
import type { ChromiumPage } from "./chromium-page";
import type { PageNotifications } from "./page-notifications";

/** Saves what a page asks for into the user's downloads and says so. */
export class Downloads {
  readonly #folder: string;
  readonly #notifications: PageNotifications;

  constructor(folder: string, notifications: PageNotifications) {
    this.#folder = folder;
    this.#notifications = notifications;
  }

  async start(address: string, page: ChromiumPage): Promise<void> {
    let path: string | undefined;
    try {
      const response = await fetch(address);
      if (!response.ok || !response.body) throw new Error(`The address answered ${response.status}.`);
      let name = basename(new URL(response.url).pathname);
      page.emit("download", {
        addresses: [address, response.url],
        // Counts only while `emit` runs, as the name is read right after it without an await.
        proposeName: (proposed) => {
          name = proposed;
        },
      });
      mkdirSync(this.#folder, { recursive: true });
      path = freePath(this.#folder, safeName(name));
      await pipeline(Readable.fromWeb(response.body as never), createWriteStream(path, { flags: "wx" }));
      this.#notifications.show({ title: "Download finished", body: basename(path) });
    } catch {
      if (path) await rm(path, { force: true });
      this.#notifications.show({ title: "Download failed", body: "Please try again." });
    }
  }
}

/** A name from outside must stay a name: no folders, nothing hidden. */
function safeName(name: string): string {
  // `../a:b.txt` becomes `.._a_b.txt` here and `_a_b.txt` once its leading dots are gone.
  const clean = [...name.replace(/[/\\:*?"<>|]/g, "_")].filter((character) => character >= " ").join("");
  return clean.replace(/^\.+/, "") || "download";
}

function freePath(folder: string, name: string): string {
  const ending = extname(name);
  const stem = basename(name, ending);
  let path = join(folder, name);
  // With `report.pdf` taken, this tries `report (1).pdf`, then `report (2).pdf`.
  for (let count = 1; existsSync(path); count += 1) path = join(folder, `${stem} (${count})${ending}`);
  return path;
}
