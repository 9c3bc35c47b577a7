import type { StarterKitOptions } from "@tiptap/starter-kit";

/**
 * What every document takes from the framework's kit: quotes are figures here, code blocks, links and the drop
 * cursor are set up on their own.
 */
export const starterKitOptions: Partial<StarterKitOptions> = {
  blockquote: false,
  codeBlock: false,
  dropcursor: false,
  link: false,
};
