/** A working copy of the client on a developer's machine, which serves a web client of its own. */
export interface DevWorktree {
  readonly id: string;
  readonly label: string;
  readonly branch?: string;
  readonly path: string;
  /** Its web client is up. */
  readonly running: boolean;
  /** Where that is served, or will be. */
  readonly address: string;
}

/** A client that a stop has spared. */
export interface LeftClient {
  readonly url: string;
  readonly reason: string;
}

/** Runs the working copies side by side. Each call fails when no supervisor can be reached. */
export interface WorktreeSupervisor {
  readonly list: () => Promise<readonly DevWorktree[]>;
  readonly stop: (id: string) => Promise<readonly LeftClient[]>;
  /** Answers the web client's address once it is up. */
  readonly open: (id: string) => Promise<string>;
}

/** What a developer runs to have one. */
export const SUPERVISOR_START_COMMAND = "worktree-supervisor start";
