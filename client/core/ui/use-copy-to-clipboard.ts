/*
 * Writes a text to the clipboard and holds a flag that falls back after a delay. The promise
 * answers whether the text was written, and a failure leaves the flag as it was.
 */
import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";

const RESET_DELAY_MS = 2000;

/** Copies a text, and tells for a moment that it was copied. */
export function useCopyToClipboard(
  resetDelayMs = RESET_DELAY_MS,
  onError: (error: unknown) => void = logFailure,
): [copy: (text: string) => Promise<boolean>, isCopied: boolean] {
  const [isCopied, setIsCopied] = useState(false);

  // The cleanup stops the timer when the component goes or the delay changes.
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), resetDelayMs);
    return () => clearTimeout(timer);
  }, [isCopied, resetDelayMs]);

  const copy = async (text: string) => {
    const wasWritten = await writeToClipboard(text, onError);
    if (wasWritten) setIsCopied(true);
    return wasWritten;
  };
  return [copy, isCopied];
}

function logFailure(error: unknown): void {
  appBridge.logger.warn("Copy failed", { error });
}

async function writeToClipboard(text: string, onError: (error: unknown) => void): Promise<boolean> {
  // Pages without a secure address have no clipboard, whatever the types say.
  const clipboard: Clipboard | undefined = navigator.clipboard;
  // Answers false without calling `onError`, which hears only of writes that were refused.
  if (!clipboard) {
    appBridge.logger.warn("Clipboard not supported");
    return false;
  }
  try {
    // Awaited within the `try`, so that a rejected promise ends in the `catch` as well.
    await clipboard.writeText(text);
    return true;
  } catch (error) {
    onError(error);
    return false;
  }
}
