import type { ActionCompletion } from "../driver-connection";

/** What was asked for can't be done; the text says why and what would help. */
export class ToolRefusal extends Error {
  readonly code: string;

  constructor(code: string, message: string) {
    super(message);
    this.code = code;
  }
}

export class Interruption extends Error {
  readonly completion: ActionCompletion;

  constructor(completion: ActionCompletion) {
    super("The action was interrupted");
    this.completion = completion;
  }
}
