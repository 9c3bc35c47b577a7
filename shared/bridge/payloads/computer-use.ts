export interface ComputerUseActivity {
  action: string | null;
  phase: "running" | "ready" | "stopping" | "stop_failed";
  /** Milliseconds since 1970. */
  startedAt: number;
}

export interface ComputerUseSettings {
  enabled: boolean;
  /** Null where the system asks for none, or while Computer Use is off. */
  permissions: {
    accessibility: boolean;
    screenRecording: boolean;
    screenRecordingRestartRequired: boolean;
  } | null;
}
