/*
 * Sends the change of the action item that a chat works on, with the model's text as its new
 * content. The item is found by the chat's id, both when the tool is offered and when it runs. A
 * success answers with the address of what was sent, while a failure leaves its message on the
 * item and is thrown on.
 */
import { z } from "zod";
import { sendChange, sentChangeAddress } from "../../action-items/send-change";
import { ServiceError } from "../../contract/service-error";
import { actionItems, itemWorkedOnIn } from "../../records/action-items";
import { sentChangeOf } from "../../records/sent-changes";
import { defineTool } from "./tool";

export const applyChange = defineTool({
  name: "apply_change",
  description:
    "Makes the change that was handed to you, in the system where the document lies. Call it once.",
  input: z.object({ text: z.string().min(1).describe("What stands there afterwards, as markdown") }),
  changes: "other things",
  isOffered: ({ service, chat }) => itemWorkedOnIn(service.store, chat.id) !== undefined,
  async run({ text }, { service, chat, asker }) {
    const { store } = service;
    const record = itemWorkedOnIn(store, chat.id);
    // The tool stays on offer after a change was sent, so a second call has to be turned away
    // here.
    if (!record || sentChangeOf(store, record.id)) {
      return { output: "Nothing was done: the change is made already.", isError: true };
    }
    const { item } = record;
    try {
      // The text goes into a copy of the item; the stored one keeps its own diff_to.
      const sent = await sendChange(service, asker, { ...item, action: { ...item.action, diff_to: text } });
      return { output: `The change is made: ${sentChangeAddress(service, sent)}` };
    } catch (error) {
      const interaction = item.interaction;
      if (error instanceof ServiceError && interaction) {
        const { message } = error;
        actionItems(store).patch(item.id, { item: { ...item, interaction: { ...interaction, message } } });
      }
      throw error;
    }
  },
});
