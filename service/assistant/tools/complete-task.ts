/*
 * Lets a chat that has a parent end its turn with a result, which stays in the call's input: run
 * itself doesn't read it.
 */
import { z } from "zod";
import { defineTool } from "./tool";

export const completeTask = defineTool({
  name: "complete_task",
  description: "Ends the task that was handed to you, with what you found or did.",
  input: z.object({
    result: z.string().min(1).describe("All that the other assistant needs to know, as markdown"),
  }),
  changes: "nothing",
  isOffered: ({ chat }) => chat.parent_chat_id !== null,
  run: async () => ({ output: "Handed over.", endsTurn: true }),
});
