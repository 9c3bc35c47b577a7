export interface VersionInfo {
  /** The running version is newer than the stable release. */
  isUsingRC: boolean;
  updateDownloaded: boolean;
  availableUpdateVersion?: string;
  availableUpdateUrl?: string;
  availableUpdateChangelog?: string;
}

/** Whether a person may run release candidates, and wants to. */
export interface RcChannelSelection {
  userId: string | null;
  eligible: boolean;
  optedIn: boolean;
}

export interface RcChannelOptIn {
  userId: string;
  optedIn: boolean;
}
