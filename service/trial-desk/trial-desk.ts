import type { ReleaseKind } from "../releases/published-versions";
import type { Store, StoredRecord } from "../store/store";
import { collection } from "../store/store";

/** What a matching request gets instead of its usual answer. "break" ends the connection without one. */
export type Refusal = 401 | 404 | 418 | 429 | 500 | 503 | "not-json" | "break";

export interface FaultRule {
  /** A part of the request's path and query; empty matches every request of the JSON interface. */
  readonly match: string;
  /** Leaves alone what only reads: a list stays in view while nothing can be changed in it. */
  readonly changes_only?: boolean;
  readonly delay_ms: number;
  readonly refusal: Refusal | null;
  /** After so many requests the rule is spent; null keeps it. */
  readonly times: number | null;
}

export interface TrialState {
  /** The service answers no request and drops every socket, as if it had gone away. */
  readonly outage: boolean;
  /** Speech is written down no more: open connections break, new ones don't come about. */
  readonly speech_outage: boolean;
  readonly rules: readonly FaultRule[];
  /** Feature flags that differ from what the service usually answers. */
  readonly flags: Readonly<Record<string, boolean>>;
  /** How fast uploads are taken; null as fast as they come. */
  readonly upload_bytes_per_second: number | null;
  /** How many times as fast as usual the assistant works. */
  readonly assistant_speed: number;
  /** The versions on offer where they aren't that of these sources. */
  readonly releases: Readonly<Partial<Record<ReleaseKind, string>>>;
}

/** What can end the connection of a terminal: the shell, a lost right, or the network. */
export const TERMINAL_CLOSE_CODES = [1000, 4403, 1006] as const;
export type TerminalCloseCode = (typeof TERMINAL_CLOSE_CODES)[number];

/** Switches what a person trying the client needs to see. Only flags and releases outlive a restart. */
export interface TrialDesk {
  read(): TrialState;
  change(changes: Partial<TrialState>): TrialState;
  /** The first rule for a request, used up by one. */
  takeRule(address: string, method: string): FaultRule | undefined;
  onChange(listener: (state: TrialState) => void): () => void;
  /** Ends the connections of all terminals that are open. */
  closeTerminals(code: TerminalCloseCode): void;
  onCloseTerminals(listener: (code: TerminalCloseCode) => void): () => void;
}

interface StoredFlags extends StoredRecord {
  readonly flags: Readonly<Record<string, boolean>>;
}

const storedFlags = collection<StoredFlags>("trial-flags");

interface StoredReleases extends StoredRecord {
  readonly releases: TrialState["releases"];
}

const storedReleases = collection<StoredReleases>("trial-releases");

export function createTrialDesk(store: Store): TrialDesk {
  const listeners = new Set<(state: TrialState) => void>();
  const terminals = new Set<(code: TerminalCloseCode) => void>();
  let state: TrialState = {
    outage: false,
    speech_outage: false,
    rules: [],
    flags: storedFlags(store).get("flags")?.flags ?? {},
    upload_bytes_per_second: null,
    assistant_speed: 1,
    releases: storedReleases(store).get("releases")?.releases ?? {},
  };

  const change = (changes: Partial<TrialState>) => {
    state = { ...state, ...changes };
    if (changes.flags) storedFlags(store).put({ id: "flags", flags: changes.flags });
    if (changes.releases) storedReleases(store).put({ id: "releases", releases: changes.releases });
    for (const listener of [...listeners]) listener(state);
    return state;
  };

  return {
    read: () => state,
    change,
    takeRule(address, method) {
      const rule = state.rules.find(
        ({ match, changes_only }) => address.includes(match) && !(changes_only && method === "GET"),
      );
      if (rule?.times) {
        const left = rule.times - 1;
        const rules = state.rules.flatMap((each) =>
          each !== rule ? [each] : left > 0 ? [{ ...rule, times: left }] : [],
        );
        change({ rules });
      }
      return rule;
    },
    onChange(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    closeTerminals(code) {
      for (const close of [...terminals]) close(code);
    },
    onCloseTerminals(listener) {
      terminals.add(listener);
      return () => terminals.delete(listener);
    },
  };
}
