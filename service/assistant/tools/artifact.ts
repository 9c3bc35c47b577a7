/*
 * Puts the model's text into the chat's canvas, below, above or instead of what is there. The
 * place is worked out from the text that writeCanvas hands to the callback, not from one read
 * earlier.
 */
import { z } from "zod";
import { checkMayStillWrite, defineTool } from "./tool";

export const artifact = defineTool({
  name: "artifact",
  description:
    "Writes new text into the canvas beside this chat: below what stands there, above it, or in place of all of it. To change something that is there, take str_replace.",
  input: z.object({
    place: z.enum(["below", "above", "instead"]),
    content: z.string().describe("The text as markdown"),
  }),
  changes: "canvas",
  async run({ place, content }, call) {
    const { service, chat, asker } = call;
    const added = content.trim();
    await service.prepareCanvas(chat.canvas_id);
    // This comes after the await because things may have changed while the canvas was prepared.
    checkMayStillWrite(call);
    service.writeCanvas(
      chat.canvas_id,
      (text) => {
        // A blank canvas takes the text alone, so that no empty lines surround it.
        if (place === "instead" || !text.trim()) return added;
        return place === "below" ? `${text.trimEnd()}\n\n${added}` : withTextAbove(text, added);
      },
      asker.id,
      chat.id,
    );
    return { output: "Written." };
  },
});

/** Adds a text at the beginning of a canvas, but below its frontmatter. */
function withTextAbove(text: string, added: string): string {
  // With “---\na: 1\n---\n\nHi” the match runs up to “Hi”, and the new text goes between. Without
  // frontmatter it is empty and the text goes first.
  const [frontmatter = ""] = /^---\n[\s\S]*?\n---\n+/.exec(text) ?? [];
  return `${frontmatter}${added}\n\n${text.slice(frontmatter.length)}`;
}
