/*
 * Gives a task to another assistant in a chat of its own and waits until it hands back its words.
 * Meanwhile people see a link to that chat, and the words come back marked as material.
 */
import { z } from "zod";
import type { ToolResultEntry } from "@/api/types";
import { working } from "../turn";
import { asMaterial } from "./material";
import { defineTool } from "./tool";

export const subagent = defineTool({
  name: "subagent",
  description:
    "Hands a part of the work to another assistant with the same tools, and waits for what it finds. Good for research that takes many steps. Several can work side by side.",
  input: z.object({
    task: z
      .string()
      .min(1)
      .describe(
        "What to do and what to hand back. It knows nothing of this conversation: say all that it needs",
      ),
  }),
  changes: "nothing",
  // One that hands on what it was given would never end.
  isOffered: ({ chat }) => chat.parent_chat_id === null,
  async run({ task }, { turn, asker, showRunning }) {
    const shown: ToolResultEntry[] = [];
    turn.tell(working("Waiting for a subagent"));
    // The callback gets the id of the new chat while the work goes on. The entry is kept in
    // `shown`, so the final output holds the link as well as the words.
    const words = await turn.delegate(task, (chat_id) => {
      shown.push({ type: "tool_output", output: { type: "subagent_chat", user_id: asker.id, chat_id } });
      for (const entry of shown) showRunning(entry);
    });
    turn.tell(working());
    return { output: [...shown, { type: "text", text: asMaterial("subagent", words) }] };
  },
});
