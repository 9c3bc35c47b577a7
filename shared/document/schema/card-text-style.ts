import { Mark } from "@tiptap/core";

/**
 * The classes that cards write on their text. Pasted text keeps no others: they could hide or cover what somebody
 * is about to accept.
 */
const CARD_CLASSES = new Set([
  "bg-diff-addition",
  "bg-diff-deletion",
  "line-through",
  "opacity-60",
  "rounded-sm",
  "whitespace-pre-wrap",
]);

export const customCssClassMark = Mark.create({
  name: "customCssClassMark",
  priority: 102,
  addAttributes: () => ({
    class: {
      default: "",
      parseHTML: (element) => cardClasses(element.className),
      // Documents are shared: what another client wrote is checked as well.
      renderHTML: (attributes) => ({ class: cardClasses(String(attributes.class ?? "")) || null }),
    },
    title: {
      default: "",
      parseHTML: (element) => element.title,
      renderHTML: ({ title }) => ({ title: title || null }),
    },
  }),
  parseHTML: () => [{ tag: "span" }],
  renderHTML: ({ HTMLAttributes }) => ["span", HTMLAttributes, 0],
});

function cardClasses(text: string): string {
  return text
    .split(/\s+/)
    .filter((name) => CARD_CLASSES.has(name))
    .join(" ");
}
