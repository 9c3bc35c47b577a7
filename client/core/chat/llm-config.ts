/** The composer's choice for one message. */
export interface LlmConfig {
  readonly model?: LlmOption | null;
  /** How the assistant answers. Not the chat's mode. */
  readonly mode?: LlmOption | null;
}

export interface LlmOption {
  readonly value: string;
  readonly label: string;
}
