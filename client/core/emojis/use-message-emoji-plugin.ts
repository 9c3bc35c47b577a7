import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { emojiShortcodePattern } from "./emoji-shortcodes";
import type { MessageEmojiPlugin } from "./message-emojis";

/** When a busy page loads the emoji at the latest. */
const WARM_UP_MS = 2000;

let plugin: MessageEmojiPlugin | undefined;
let loading: Promise<MessageEmojiPlugin> | undefined;

/** Loads the emoji of chat messages in an idle moment. Gives the function that calls it off. */
export function warmUpMessageEmojiPlugin(): () => void {
  const load = () => void loadOnce().catch(reportFailure);
  if (!("requestIdleCallback" in window)) {
    const timer = setTimeout(load, WARM_UP_MS);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(load, { timeout: WARM_UP_MS });
  return () => cancelIdleCallback(handle);
}

/** The plugin for a message's markdown, once it is there. Texts without shortcodes don't ask for it. */
export function useMessageEmojiPlugin(text: string): MessageEmojiPlugin | undefined {
  // Plugins are functions, and a function given to state would be called: hence the wrapping ones.
  const [loaded, setLoaded] = useState(() => plugin);
  const isNeeded = loaded === undefined && emojiShortcodePattern.test(text);

  useEffect(() => {
    if (!isNeeded) return undefined;
    let isCurrent = true;
    loadOnce().then((answer) => {
      if (isCurrent) setLoaded(() => answer);
    }, reportFailure);
    return () => {
      isCurrent = false;
    };
  }, [isNeeded]);

  return loaded;
}

/** One load for everyone who asks. A failed one is forgotten, so that the next message tries again. */
function loadOnce(): Promise<MessageEmojiPlugin> {
  loading ??= import("./message-emojis")
    .then((module) => module.loadMessageEmojiPlugin())
    .then(
      (loaded) => {
        plugin = loaded;
        return loaded;
      },
      (error) => {
        loading = undefined;
        throw error;
      },
    );
  return loading;
}

function reportFailure(error: unknown): void {
  appBridge.logger.warn("Failed to load chat emoji", { error });
}
