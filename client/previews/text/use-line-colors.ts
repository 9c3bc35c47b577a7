/*
 * Finds the colours of a text in a worker and returns them per line, with none until the worker
 * has answered. A change of text or language ends the running worker and starts another.
 */
import "@/client/kit/code/code-colors.css";
import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { ColorRequest } from "./color-worker";
import { colorsOfLines, type LineColors, NO_TOKENS, type PackedTokens } from "./line-colors";

/** The text is there first. Its colours are found beside the page, since that takes longer than a page may stand still. */
export function useLineColors(lines: readonly string[], language: string): LineColors {
  // Joined into a string, the lines compare by content, so a new array with the same text starts
  // no new worker.
  const code = lines.join("\n");
  const [found, setFound] = useState({ code: "", tokens: NO_TOKENS });
  useEffect(() => {
    const worker = new Worker(new URL("./color-worker.ts", import.meta.url), { type: "module" });
    worker.addEventListener("message", ({ data: tokens }: MessageEvent<PackedTokens>) => {
      setFound({ code, tokens });
      worker.terminate();
    });
    worker.addEventListener("error", ({ message }) => {
      appBridge.logger.warn("Code stays without colours", { message });
    });
    worker.postMessage({ code, language } satisfies ColorRequest);
    return () => worker.terminate();
  }, [code, language]);
  // Right after the text changes, the state still holds tokens of the previous one; comparing the
  // code keeps them off the new lines.
  return colorsOfLines(lines, found.code === code ? found.tokens : NO_TOKENS);
}
