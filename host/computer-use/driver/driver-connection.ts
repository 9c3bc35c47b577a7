/**
 * What the client asks of the program that works its desktop. `ComputerUseDriverRuntime` opens the one connection
 * there is, and every part of Computer Use goes through it.
 */
export interface DriverConnection {
  readonly catalogue: DriverCatalogue;
  /**
   * Carries out one operation. An answer with `isError` is the driver's own; it rejects with
   * `ComputerUseActionInterruptedError` when the signal or the driver ended the action midway.
   */
  callTool(name: string, args: JsonObject, signal: AbortSignal): Promise<DriverAnswer>;
  /** Whether the operation only looks, as its driver declares. Never true of one that the catalogue lacks. */
  isReadOnly(name: string): boolean;
}

export type JsonObject = Readonly<Record<string, unknown>>;

export interface DriverCatalogue {
  readonly version: string;
  readonly tools: readonly DriverTool[];
}

export interface DriverTool {
  readonly name: string;
  readonly description: string;
  readonly inputSchema: JsonObject;
  readonly annotations?: { readonly readOnlyHint?: boolean };
}

export interface DriverAnswer {
  readonly text: string;
  readonly images: readonly DriverImage[];
  /** A JSON text, as it came: nobody has checked it yet. */
  readonly structuredJson?: string;
  readonly isError: boolean;
  readonly errorCode?: string;
  /** The driver left something out. */
  readonly degraded: boolean;
}

export interface DriverImage {
  readonly mimeType: string;
  readonly dataBase64: string;
}

/** Opens, shares and closes the connection. */
export interface DriverRuntime {
  /** True while a connection is starting or open, also after a stop that nobody confirmed. */
  readonly active: boolean;
  /** Starts the driver unless it runs. The signal ends the caller's wait, not a start that others wait for. */
  get(signal: AbortSignal): Promise<DriverConnection>;
  /** True once no connection remains; false when the driver didn't confirm its end. */
  stop(): Promise<boolean>;
  /** Whether a picture of the screen can be taken. Closes the connection before and after. */
  verifyScreenCapture(signal: AbortSignal): Promise<boolean>;
}

export type ActionCompletion = "not_started" | "completed" | "unknown";

/** An action ended before the driver could answer. */
export class ComputerUseActionInterruptedError extends Error {
  override readonly name = "ComputerUseActionInterruptedError";
  readonly completion: ActionCompletion;

  constructor(completion: ActionCompletion, reason: string, cause?: unknown) {
    super(reason, { cause });
    this.completion = completion;
  }
}
