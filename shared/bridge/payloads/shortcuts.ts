/** The state of a shortcut that works in every program. */
export interface ShortcutStatus {
  enabled: boolean;
  /** Keys such as "Alt+Shift+S". */
  accelerator: string;
  /** Whether this system has such shortcuts. */
  supported: boolean;
  featureEnabled: boolean;
  registered: boolean;
  registrationError: string | null;
}

export interface ShortcutSettings {
  enabled?: boolean;
  accelerator?: string;
}
