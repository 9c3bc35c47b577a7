import { Code } from "@tiptap/extension-code";
import type { StarterKitOptions } from "@tiptap/starter-kit";

/**
 * The parts of the framework's kit that every document takes. Quotes are figures here; code, links and the drop cursor
 * are set up on their own.
 */
export const starterKitOptions: Partial<StarterKitOptions> = {
  blockquote: false,
  code: false,
  codeBlock: false,
  dropcursor: false,
  link: false,
};

/** Code in a line may be linked or bold too, as it often is in markdown. */
export const code = Code.extend({ excludes: "code" });
