import { readFileSync } from "node:fs";
import { saveApp } from "../tools/save-app";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** Asks what an app is to do, before there is one. */
export const askAboutApp = (turn: Turn) =>
  turn.say(`What should it do for your team? Tell me

- what people put in, and what they see,
- whether they see each other's entries,
- how you do it today.

If you only want to see one, write **build a poll**.`);

/** Builds a small app with a table of its own. */
export async function buildPoll(turn: Turn): Promise<void> {
  const page = readFileSync(new URL("poll.html", import.meta.url), "utf8");
  const tables = [{ name: "votes", max_rows_per_person: 1 }];
  const input = { name: "Lunch on Friday", tables, page, tool_caption: "Building the poll" };
  const { output, isError } = await callTool(turn, saveApp, input, 500);
  const [link = ""] = /\[.*/.exec(String(output)) ?? [];
  await turn.say(
    isError
      ? `The poll couldn't be built: ${output}`
      : `${link} is ready. Only you have its votes so far: choose “App permissions” above it to let everybody vote.`,
  );
}
