/*
 * Turns a question on the screen into a promise: ask shows the prompt and keeps the promise's
 * resolver in a ref, and answer hides the prompt and settles that promise.
 */
import { useEffect, useRef, useState } from "react";
import type { MentionSharePrompt } from "@/client/chat/composer/share-prompt";
import type { ShareAnswer } from "./send-comment";

/** Asks whether to share the canvas with the mentioned. Whoever leaves without an answer cancels. */
export function useShareQuestion() {
  const [prompt, setPrompt] = useState<MentionSharePrompt | null>(null);
  const settle = useRef<(answer: ShareAnswer) => void>(undefined);

  const answer = (given: ShareAnswer) => {
    setPrompt(null);
    settle.current?.(given);
    settle.current = undefined;
  };
  // An unmount while a question is open settles it as "cancel", so the code awaiting ask doesn't
  // hang.
  useEffect(() => () => settle.current?.("cancel"), []);
  return {
    prompt,
    answer,
    ask(question: MentionSharePrompt): Promise<ShareAnswer> {
      setPrompt(question);
      return new Promise((resolve) => {
        settle.current = resolve;
      });
    },
  };
}
