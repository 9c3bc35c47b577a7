import type { TerminalServerMessage } from "@/api/types";

/** After so much the page is asked whether it has drawn it. */
const STRETCH = 16 * 1024;

/** So many questions may be open. Whatever is on its way then still appears after Ctrl+C. */
const MAX_OPEN_QUESTIONS = 2;

interface Connection {
  send(frame: string): void;
  /** Holds back whoever prints, or lets them go on. */
  hold(isHeld: boolean): void;
}

/**
 * Sends a shell's output no faster than the page draws it. A page answers each `ready` with its size once it has drawn
 * what came before; so `ready` serves as the question.
 */
export function paceOutput({ send, hold }: Connection) {
  let waiting = "";
  let sinceQuestion = 0;
  let openQuestions = 0;

  const ask = () => {
    const question: TerminalServerMessage = { type: "ready" };
    send(JSON.stringify(question));
    sinceQuestion = 0;
    openQuestions++;
    if (openQuestions === MAX_OPEN_QUESTIONS) hold(true);
  };
  const flush = () => {
    if (waiting === "") return;
    for (const frame of outputFrames(waiting)) send(frame);
    sinceQuestion += waiting.length;
    waiting = "";
    if (sinceQuestion >= STRETCH) ask();
  };
  return {
    ask,
    /** Sends at once what still waits. */
    flush,
    print(text: string) {
      // A command prints in many small pieces, and each frame costs the page something.
      if (waiting === "") setImmediate(flush);
      waiting += text;
    },
    answer() {
      if (openQuestions === 0) return;
      openQuestions--;
      if (openQuestions === MAX_OPEN_QUESTIONS - 1) hold(false);
    },
  };
}

/** A command may print what reads like a message of the service. Cut in two, it is none. */
function outputFrames(text: string): string[] {
  return /^\s*\{/.test(text)
    ? [text.slice(0, text.indexOf("{") + 1), text.slice(text.indexOf("{") + 1)]
    : [text];
}
