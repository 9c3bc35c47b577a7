/*
 * Shows work handed to another chat as one tool call: it opens the call, delegates, links the
 * other chat to the call and closes it before telling the result.
 */
import type { ToolResultEntry } from "@/api/types";
import type { Turn } from "../turn";

/** Lets another chat do a part of the work. */
export async function delegateResearch(turn: Turn): Promise<void> {
  const caption = "Researching open questions";
  const callId = await turn.call("subagent", { task: "Find open questions", tool_caption: caption });
  // Stays empty until the callback learns the other chat's id, so that finish can pass on the same
  // entry that showRunning displayed.
  let output: ToolResultEntry[] = [];
  turn.tell({ event: "chat_status", data: { status: "running", waiting_on: { label: caption } } });
  await turn.delegate("Search the tools for open questions about the launch.", (chat_id) => {
    const entry: ToolResultEntry = {
      type: "tool_output",
      output: { type: "subagent_chat", user_id: turn.question.userId, chat_id },
    };
    output = [entry];
    turn.showRunning(callId, entry);
  });
  await turn.finish({ callId, name: "subagent", output });
  await turn.say(
    "The research is done: three questions are open, and weekend support is the one that can't wait.",
  );
}
