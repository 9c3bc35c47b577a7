import type { Node, Slice } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { fieldMarkdown } from "@/shared/action-items/record/field-value";
import { markdownField, textField } from "@/shared/document/schema/action-items/field-nodes";
import { isActionItemNode } from "./find-action-item";

/** Of whole cards, the clipboard gets what people wrote there, without labels and buttons. */
export const copiedCardText = () =>
  new Plugin({
    key: new PluginKey("copiedCardText"),
    props: {
      // An empty answer leaves the text to whoever comes next.
      clipboardTextSerializer: (slice) => {
        const texts = cardTexts(slice);
        // A part of one field keeps the blanks at its edges.
        return texts.length === 1 ? String(texts[0]) : texts.map((text) => text.trim()).join("\n\n");
      },
    },
  });

function cardTexts({ content }: Slice): readonly string[] {
  const texts: string[] = [];
  for (const item of content.content.filter(isActionItemNode)) {
    item.descendants((node) => {
      const text = writtenText(node);
      if (text?.trim()) texts.push(text);
      return text === undefined;
    });
  }
  return texts;
}

function writtenText(node: Node): string | undefined {
  if (node.type.name === textField.name) return node.textContent;
  return node.type.name === markdownField.name ? fieldMarkdown(node) : undefined;
}
