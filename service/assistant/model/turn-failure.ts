import type { ModelFailure, ModelFailureKind } from "../../models/model-failure";

/** Ends a turn with a reason that is shown to people. */
export class TurnFailure extends Error {
  readonly code: string | null;

  constructor(message: string, code: string | null = null) {
    super(message);
    this.name = "TurnFailure";
    this.code = code;
  }
}

const SETTINGS = "in the organization's model settings";

/** The advice that people read with a failure of their model. Most of it is in an admin's hands. */
const ADVICE: Readonly<Record<ModelFailureKind, string>> = {
  passing: `Try again in a moment or choose another model. If it stays like this, an admin can check the model ${SETTINGS}.`,
  refused_key: `An admin can enter another key ${SETTINGS}.`,
  unknown_model: `An admin can correct its address and model ID ${SETTINGS}.`,
  too_long: "Go on in a new chat, or choose a model with a larger context.",
  other: `Choose another model, or let an admin check this one ${SETTINGS}.`,
};

export function failureWords(label: string, { kind, message }: ModelFailure): string {
  return `${label} didn't answer. ${message} ${ADVICE[kind]}`;
}
