/*
 * Runs a turn as a loop of steps: ask the model, commit its answer, carry out its calls, and ask
 * again until nothing is left to do. Failures of the model on the way become one failure of the
 * turn, in words for the user. The dialogue lives through the whole turn and learns from each
 * answer and from some failures, so that the next request can differ.
 */
import type { LanguageModelV3 } from "@ai-sdk/provider";
import { connectionOf, type ModelConnection } from "../../models/model-connection";
import { ModelFailure } from "../../models/model-failure";
import { openModel } from "../../models/open-model";
import type { OrgModelRecord } from "../../records/models";
import { type Turn, working } from "../turn";
import { ask } from "./ask";
import { type Dialogue, openDialogue } from "./dialogue";
import { type ReadAnswer, readAnswer } from "./read-answer";
import { noteProvidersCalls, runTools } from "./run-tools";
import { failureWords, TurnFailure } from "./turn-failure";

/** A turn that takes more steps has lost its way. */
const MOST_STEPS = 500;

/** Plays a turn with an organisation's own model: it answers, its calls are carried out, until it makes no more. */
export async function answerWithModel(turn: Turn, record: OrgModelRecord): Promise<void> {
  try {
    const connection = readConnection(turn, record);
    await play(turn, record, connection, await openModel(connection));
  } catch (error) {
    // Other errors, among them a turn failure thrown further down, already say what they should
    // and pass unchanged.
    if (!(error instanceof ModelFailure)) throw error;
    // If the turn was interrupted meanwhile, that is the reason to give, not the model's failure.
    turn.signal.throwIfAborted();
    // Of the packages' errors only this much is told or logged: they hold the whole conversation.
    console.error(`${record.id} didn't answer. ${error.message}`);
    throw new TurnFailure(failureWords(record.label, error));
  }
}

function readConnection(turn: Turn, record: OrgModelRecord): ModelConnection {
  let connection: ModelConnection | undefined;
  try {
    connection = connectionOf(turn.service, record);
  } catch {
    // The file with which keys are encrypted was lost or replaced.
    throw new ModelFailure("Its key can't be read any more.", { kind: "refused_key" });
  }
  if (!connection) throw new ModelFailure("It isn't set up completely.", { kind: "unknown_model" });
  return connection;
}

async function play(
  turn: Turn,
  record: OrgModelRecord,
  connection: ModelConnection,
  model: LanguageModelV3,
): Promise<void> {
  const dialogue = openDialogue(turn, { record, connection, model });
  let hasSpoken = false;
  for (let step = 0; step < MOST_STEPS; step++) {
    const answer = await nextAnswer(turn, dialogue);
    // Remembered over all steps: a model that spoke before its calls may end with an empty answer.
    hasSpoken ||= answer.hasWords;
    turn.commit(dialogue.originalOf(answer));
    await noteProvidersCalls(turn, answer.providersCalls);
    // Comes after the commit, so a cut answer is kept, and before the tools, so its calls don't
    // run.
    await checkEnd(turn, answer, record);
    const isDone = answer.calls.length === 0 || (await runTools(turn, answer.calls));
    // Steered messages are taken in every step, even when the loop goes on anyway. New ones keep a
    // turn going that would otherwise be over.
    if (turn.takeSteered().length > 0 || !isDone || answer.isPaused) continue;
    // A silent answer is enough if it made calls and running them ended the work.
    if (hasSpoken || answer.calls.length > 0) return;
    throw new TurnFailure(`${record.label} answered nothing. Try again, or choose another model.`);
  }
  throw new TurnFailure(`The assistant stopped after ${MOST_STEPS} steps. Write to it to let it go on.`);
}

async function nextAnswer(turn: Turn, dialogue: Dialogue): Promise<ReadAnswer> {
  const { connection, model, record } = dialogue;
  // Trouble that passes is already retried within the request. Another round happens only when the
  // dialogue can do without what the model refused, and the options are then built anew.
  for (;;) {
    const options = await dialogue.nextOptions();
    try {
      const asked = {
        model,
        connection,
        options,
        signal: turn.signal,
        onTrouble() {
          turn.takeBack();
          turn.tell(working(`Waiting for ${record.label}`));
        },
        onTryAgain: () => turn.tell(working()),
      };
      const answer = await ask(asked, (parts) => readAnswer(turn, parts));
      dialogue.learnFrom(answer);
      return answer;
    } catch (error) {
      turn.signal.throwIfAborted();
      // The last failed try is thrown without a call of onTrouble, so its partial answer is still
      // there to be taken back.
      turn.takeBack();
      if (!(error instanceof ModelFailure) || !dialogue.canDoWithout(error)) throw error;
    }
  }
}

/** An answer that was cut for its length stays as far as it came; its calls might be cut as well. */
async function checkEnd(turn: Turn, { end, calls }: ReadAnswer, { label }: OrgModelRecord): Promise<void> {
  if (end !== "length" && end !== "content-filter") return;
  const output = "Not carried out: the answer ended too early.";
  if (calls.length > 0) {
    // Each call gets an error as its result, so that none stays open in the log when the turn
    // fails.
    await turn.finish(...calls.map(({ id, name }) => ({ callId: id, name, output, isError: true })));
  }
  throw new TurnFailure(
    end === "length"
      ? `${label} reached the end of what it may write at once. An admin can raise its “Max output tokens” in the organization's model settings.`
      : `The provider of ${label} held back the rest of the answer. Ask in other words, or choose another model.`,
  );
}
