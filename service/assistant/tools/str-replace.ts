/*
 * Replaces a passage in the canvas beside the chat. Counting, checking and replacing happen in one
 * callback on the text as it stands at the moment of writing, so edits made during the wait are
 * kept. Where the callback finds a reason not to change anything, it returns the text as it was,
 * and the answer is chosen afterwards.
 */
import { z } from "zod";
import { isTooMuchText, LONGEST_TEXT } from "@/shared/document/longest-text";
import { checkMayStillWrite, defineTool } from "./tool";

export const strReplace = defineTool({
  name: "str_replace",
  description:
    "Changes a passage of the canvas beside this chat. Everything else stays as it is, what people write at the same moment too. Read the canvas first: the old text must stand there exactly so, as markdown, and only once.",
  input: z.object({
    old_text: z
      .string()
      .min(1)
      .describe("The passage as it stands there, with enough around it to be found once"),
    new_text: z.string().describe("What stands there afterwards; empty to delete it"),
    everywhere: z.boolean().optional().describe("Changes it wherever it stands"),
  }),
  changes: "canvas",
  async run({ old_text, new_text, everywhere = false }, call) {
    const { service, chat, asker } = call;
    // Set in the callback and read after `writeCanvas`, which isn't awaited: the callback must
    // have run by the time it returns.
    let places = 0;
    let isTooLong = false;
    await service.prepareCanvas(chat.canvas_id);
    checkMayStillWrite(call);
    service.writeCanvas(
      chat.canvas_id,
      (text) => {
        // Splitting gives one part more than there are places. Overlaps don't count: “aa” stands
        // once in “aaa”, just as `replaceAll` sees it.
        places = text.split(old_text).length - 1;
        const isClear = places === 1 || (places > 1 && everywhere);
        // Three places that go from 4 to 10 letters grow the text by 18.
        const growth = places * (new_text.length - old_text.length);
        if (!isClear) return text;
        // Reckoned first: a letter put everywhere may make gigabytes.
        isTooLong = growth > 0 && text.length + growth > LONGEST_TEXT;
        // The new text comes from a function, because in a plain string `replaceAll` would expand
        // signs such as `$&`.
        const changed = isTooLong ? text : text.replaceAll(old_text, () => new_text);
        // Asked only when the text grows, so a canvas that is too long already can still be
        // shortened.
        isTooLong ||= growth > 0 && isTooMuchText(changed);
        return isTooLong ? text : changed;
      },
      asker.id,
      chat.id,
    );
    if (places === 0) {
      const output =
        "Nothing was changed: the old text doesn't stand there like that. Read the canvas again.";
      return { output, isError: true };
    }
    if (places > 1 && !everywhere) {
      const output = `Nothing was changed: the old text stands there ${places} times. Take more of what is around it.`;
      return { output, isError: true };
    }
    if (isTooLong) return { output: "Nothing was changed: the canvas would get too long.", isError: true };
    return { output: places === 1 ? "Changed." : `Changed in ${places} places.` };
  },
});
