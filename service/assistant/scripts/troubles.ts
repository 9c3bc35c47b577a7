/*
 * Plays the turns that don't run smoothly: failures, a change of model, a compaction and a
 * reconnect. The two that fail check question.isRepeated before anything else, so asking again
 * gets an answer. They fail by throwing TurnFailure, which nothing here catches.
 */
import { TurnFailure } from "../model/turn-failure";
import type { Turn } from "../turn";

/** Fails the first time; asked again it works. */
export async function failOnce(turn: Turn): Promise<void> {
  if (turn.question.isRepeated) return turn.say("This time it worked.");
  await turn.say("Let me see");
  // Commits the words said so far before the throw, so this failure comes in the middle of an
  // answer.
  turn.commit();
  await turn.pause(400);
  throw new TurnFailure("The model didn't answer in time.");
}

/**
 * Unlike failOnce it throws before a word is said, and gives a code beside the message.
 */
export async function modelDisabled(turn: Turn): Promise<void> {
  if (turn.question.isRepeated) return turn.say("This model is at your service.");
  await turn.pause(400);
  throw new TurnFailure("An admin of your organization has disabled this model.", "model_disabled");
}

export async function fallBack(turn: Turn): Promise<void> {
  await turn.pause(400);
  turn.report({ type: "model_fallback", failed_model: "korvel-deep", replacement_model: "korvel-balanced" });
  await turn.say("The deep model is busy, so this answer comes from the balanced one.");
}

/**
 * The two reports frame the pause, and the summary comes with the second. No answer is said
 * afterwards.
 */
export async function compact(turn: Turn): Promise<void> {
  turn.report({ type: "context_compaction_start" });
  await turn.pause(3000, "Summarising the conversation");
  const summary =
    "The team opens the beta on 14 March with forty teams. Weekend support and the old importer are still open.";
  turn.report({ type: "context_compaction_complete", summary });
}

/** Asks every window to connect again when it is quiet. */
export async function reconnect(turn: Turn): Promise<void> {
  await turn.say("In a moment your window connects anew. ");
  // Sent between two pieces of one answer, so the second is said after the reset.
  turn.tell({ event: "soft_reset", data: {} });
  await turn.say("You shouldn't notice anything.");
}
