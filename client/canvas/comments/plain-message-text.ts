import type { ChatMessage } from "@/api/types";
import { withoutCitationMarkers } from "@/client/chat/transcript/citation-markers";
import { parseMentionTokens } from "@/shared/mentions/mention-tokens";

/** Emphasis, code and headings, which say nothing on two lines of plain text. */
const MARKDOWN_SIGNS = /\*\*|`+|^#+ /gm;

/** The words of a message, with the names of those it mentions. */
export function plainMessageText({ content }: Pick<ChatMessage, "content">): string {
  const text = content.flatMap((block) => (block.type === "text" ? [block.text] : [])).join("\n");
  return parseMentionTokens(withoutCitationMarkers(text))
    .map((piece) =>
      typeof piece === "string"
        ? piece.replace(MARKDOWN_SIGNS, "")
        : `@${piece.fallbackLabel || piece.target}`,
    )
    .join("")
    .trim();
}
