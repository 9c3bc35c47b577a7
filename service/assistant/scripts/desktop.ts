/*
 * Works the desktop in a chain of tool calls: learn, list the apps, open one, click a row. Results
 * come as text, and the next step takes names and numbers out of it with regular expressions. A
 * tool that is missing or fails throws a DesktopRefusal, which breaks off the chain, and
 * workDesktop turns it into a sentence.
 */
import { desktopTools, LEARN, operationTool } from "../tools/desktop";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** Carries out one operation on the desktop and answers with its result in words. */
type Step = (tool: string, tool_caption: string, input?: Record<string, unknown>) => Promise<string>;

/**
 * A class of its own lets workDesktop tell a refusal, which it explains in the chat, from other
 * errors, which it throws on.
 */
class DesktopRefusal extends Error {}

/** Opens the application that the question names, and clicks something in it. */
export async function workDesktop(turn: Turn): Promise<void> {
  if (desktopTools(turn).length === 0) {
    await turn.say(
      "I can't reach your computer. Open this chat in the desktop app on your Mac, and switch on **Computer use** in its App Settings.",
    );
    return;
  }
  try {
    await turn.say(await openAndClick(turn.question.text, stepsOf(turn)));
  } catch (error) {
    if (!(error instanceof DesktopRefusal)) throw error;
    await turn.say(`I couldn't go on with your computer. It says: ${error.message}`);
  }
}

async function openAndClick(question: string, step: Step): Promise<string> {
  await step(LEARN, "Learning what I can do on your computer");
  const listed = await step(operationTool("list_apps"), "Looking at your apps");
  // Takes the name without the note on open windows: "- Notes (open, 2 windows)" and "- Notes"
  // both give "Notes".
  const apps = [...listed.matchAll(/^- (.+?)(?: \(open.*)?$/gm)].flatMap(([, name]) => name ?? []);
  // The first app in the list whose name occurs in the question, or else simply the first.
  const app = apps.find((name) => question.toLowerCase().includes(name.toLowerCase())) ?? apps[0];
  if (!app) return "I found no app on your computer.";

  const capture_after = { action: "get_window_state", arguments: { include_screenshot: true } };
  // The window state is asked for together with the launch, because the process id, the window id
  // and the rows to click are all read from this one answer.
  const window = await step(operationTool("launch_app"), `Opening ${app}`, { name: app, capture_after });
  const pid = numberIn(window, /"pid":(\d+)/);
  const window_id = numberIn(window, /"window_id":(\d+)/);
  // Choosing something in a list changes nothing.
  const [, index, label] = /\[(\d+)\] row "([^"]+)"(?! selected)/.exec(window) ?? [];
  // The index is still a string here, so row "0" passes. The ids are compared with undefined,
  // because as numbers they could be 0. Without an unselected row the app is left open and nothing
  // is clicked.
  if (!index || !label || pid === undefined || window_id === undefined) return `${app} is open.`;

  const place = { pid, window_id };
  await step(operationTool("click"), `Clicking “${label}”`.slice(0, 100), {
    ...place,
    element_index: Number(index),
    capture_after: { ...capture_after, arguments: { ...place, include_screenshot: true } },
  });
  return `${app} is open, and I clicked “${label}”.`;
}

/** Slow enough to follow, and to stop it. */
const STEP_MS = 1200;

function stepsOf(turn: Turn): Step {
  return async (name, tool_caption, input = {}) => {
    // Looked up anew at every step, so a tool that is no longer offered halfway through ends in a
    // refusal.
    const tool = desktopTools(turn).find((each) => each.name === name);
    if (!tool) throw new DesktopRefusal(`${name} isn't possible here.`);
    const { output, isError } = await callTool(turn, tool, { tool_caption, ...input }, STEP_MS);
    const text = String(output)
      .replace(/<\/?material[^>]*>/g, "")
      .trim();
    // Throwing spares openAndClick a check after each step: the text it gets back is from a call
    // that succeeded.
    if (isError) throw new DesktopRefusal(text);
    return text;
  };
}

/**
 * Gives undefined when nothing matches, since Number(undefined) would be NaN and pass the check
 * for missing ids.
 */
function numberIn(text: string, pattern: RegExp): number | undefined {
  const [, digits] = pattern.exec(text) ?? [];
  return digits === undefined ? undefined : Number(digits);
}
