import type { DriverAnswer } from "../driver-connection";

/** Starts drivers that belong to this client alone. */
export interface DriverModule {
  /** Rejects when the program doesn't start in time; nothing of it is left then. */
  createPrivateWorker(options: WorkerOptions, signal: AbortSignal): Promise<DriverWorker>;
}

export interface WorkerOptions {
  /** The program that the driver works for, by which the system knows whose permissions it uses. */
  readonly hostApplication: string;
  readonly startLimitMs: number;
  readonly session: {
    readonly permissionMode: "standard";
    readonly limitMs: number;
    readonly idleLimitMs: number;
  };
}

/** One running driver. */
export interface DriverWorker {
  readonly executionMode: string;
  metadata(): Promise<WorkerMetadata>;
  catalogueJson(): Promise<string>;
  callTool(name: string, argumentsJson: string, signal: AbortSignal): Promise<DriverAnswer>;
  /** Resolves once it has ended by itself. */
  shutdown(): Promise<void>;
  /** Ends what is left of it, without asking. */
  release(): void;
  /** It ended, whoever wanted that. */
  readonly ended: Promise<void>;
}

export interface WorkerMetadata {
  /** It serves the program that started it and nobody else. */
  readonly isEmbedded: boolean;
  readonly processId: number;
  readonly driverVersion: string;
}
