import type { Node } from "@tiptap/pm/model";
import type { Transform } from "@tiptap/pm/transform";

/** Ends a text in a line on which one can go on writing, below a list or a table too. */
export function addLastLine(transform: Transform): void {
  const { lastChild, content, type }: Node = transform.doc;
  const { paragraph } = type.schema.nodes;
  if (paragraph && lastChild?.type !== paragraph) transform.insert(content.size, paragraph.create());
}
