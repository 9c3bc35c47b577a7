/*
 * Turns each posted text into packed colour tokens on a thread of its own, so that highlighting
 * doesn't hold up the page.
 */
import { highlightCode } from "@/client/kit/code/code-tokens";
import { type PackedTokens, packTokens } from "./line-colors";

export interface ColorRequest {
  readonly code: string;
  readonly language: string;
}

addEventListener("message", ({ data: { code, language } }: MessageEvent<ColorRequest>) => {
  const tokens: PackedTokens = packTokens(highlightCode(code, language));
  // The buffer is moved, not copied, so the marks can't be read here afterwards.
  postMessage(tokens, { transfer: [tokens.marks.buffer] });
});
