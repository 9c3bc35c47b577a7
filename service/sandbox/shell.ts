export interface TerminalSize {
  readonly cols: number;
  readonly rows: number;
}

/** Until the page has told its size. */
export const FIRST_SIZE: TerminalSize = { cols: 80, rows: 24 };

/** Typed faster than anything reads it, more than this is lost. */
export const MAX_WAITING_BYTES = 16 * 2 ** 20;

export interface ShellListener {
  onOutput(text: string): void;
  /** With a reason when it didn't end as asked. */
  onEnd(reason?: string): void;
}

/** A shell that somebody types into, and all that runs in it. */
export interface Shell {
  write(text: string): void;
  resize(size: TerminalSize): void;
  /** Lets what prints wait until `resume`. */
  pause(): void;
  resume(): void;
  /** Ends every process of the shell. */
  end(): void;
}

/** All other processes of a shell descend from its first. */
export interface ShellProcess extends Shell {
  readonly pid: number;
}

export interface ShellPlace {
  readonly folder: string;
  /** Environment variables by their names. */
  readonly secrets: Readonly<Record<string, string>>;
  /** The socket of the only way out. */
  readonly gate: string | undefined;
}

export type StartShell = (place: ShellPlace, listener: ShellListener) => ShellProcess;

/**
 * Before the names of secrets on their way inside. Under its own name a variable such as BASH_ENV would have the
 * programs that close the shell off run what lies in it.
 */
export const SECRET_PREFIX = "KORVEL_SECRET_";

export function prefixedSecrets(secrets: Readonly<Record<string, string>>): Record<string, string> {
  return Object.fromEntries(Object.entries(secrets).map(([name, value]) => [SECRET_PREFIX + name, value]));
}
