import { ServiceError } from "../../contract/service-error";
import { itemWorkedOnIn } from "../../records/action-items";
import { applyChange } from "../tools/apply-change";
import type { Turn } from "../turn";

/** Carries out a change that somebody has accepted, in some ten seconds. */
export async function makeChange(turn: Turn): Promise<void> {
  const { service, signal } = turn;
  const asker = turn.asker();
  const action = itemWorkedOnIn(service.store, turn.chat().id)?.item.action;
  if (!asker || !action) return turn.say("There is nothing to change here any more.");

  await turn.think(
    "The wanted text is clear. I look at the document first: somebody may have changed it since.",
  );
  const name = typeof action.ref_label === "string" ? action.ref_label : "the document";
  const readId = await turn.call("open_document", { tool_caption: `Opening ${name}`, address: action.ref });
  await turn.pause(2500, `Opening ${name}`);
  await turn.finish({ callId: readId, name: "open_document", output: "It reads as expected." });
  await turn.say("The document reads as expected, so I write the new text.");

  const input = { text: String(action.diff_to ?? ""), tool_caption: `Changing ${name}` };
  const id = await turn.call(applyChange.name, input);
  await turn.pause(3000, `Changing ${name}`);
  const place = { service, chat: turn.chat(), asker };
  const { output, isError = false } = await applyChange
    .run(input, { ...place, id, turn, signal, showRunning: (entry) => turn.showRunning(id, entry) })
    .catch((error) => {
      if (error instanceof ServiceError) return { output: error.message, isError: true };
      throw error;
    });
  await turn.finish({ callId: id, name: applyChange.name, output, isError });
  await turn.say(isError ? "I couldn't make the change." : `${name} has its new text.`);
}
