import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import type { Page } from "@/host/platform/window";

const START_LIMIT_MS = 5000;

interface PageDownloadRequest {
  readonly page: Page;
  readonly url: string;
  readonly filename: string;
}

export function registerDownloads(bridge: HostBridge, clock: HostClock, log: Log): void {
  bridge.handle("download-file", ({ url, filename }, { window }) => {
    startPageDownload({ page: window.page, url, filename }, clock, log);
    return undefined;
  });
}

/** Lets a page download an address under a name of its choosing. Answers before the download has begun. */
export function startPageDownload(
  { page, url, filename }: PageDownloadRequest,
  clock: HostClock,
  log: Log,
): void {
  if (!/^https?:$/.test(new URL(url).protocol)) throw new Error("Only web addresses can be downloaded");
  const stopWaiting = () => {
    cancelLimit();
    stopListening();
  };
  const stopListening = page.on("download", (download) => {
    // Signed addresses lead on to a storage host.
    if (!download.addresses.includes(url)) return;
    stopWaiting();
    download.proposeName(filename);
  });
  const cancelLimit = clock.after(START_LIMIT_MS, () => {
    stopListening();
    // The address carries its own access in its query.
    log.warn("The download did not start in time", { url: url.split("?", 1)[0], webContentsId: page.id });
  });
  try {
    page.download(url);
  } catch (error) {
    stopWaiting();
    throw error;
  }
}
