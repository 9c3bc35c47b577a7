import type { Emitter } from "@/host/platform/events";
import type { VersionInfo } from "@/shared/bridge/payloads/updates";

/** What a channel tells of a download, whichever framework runs it. */
export interface UpdateEvents {
  "download-started": undefined;
  "download-finished": undefined;
  "download-error": { readonly error: Error };
}

/** How updates get onto this installation. */
export interface UpdateChannel {
  readonly events: Emitter<UpdateEvents>;
  /** How long a download may take once it has started. */
  readonly downloadTimeoutMs: number;
  /** Resolves when the first check may run. */
  setup(): Promise<void>;
  /** Points the framework at an offer. False when it can't take it. */
  prepareUpdate(offer: VersionInfo): boolean;
  hasPreparedUpdate(): boolean;
  startDownload(): void;
  quitAndInstall(): void;
}
