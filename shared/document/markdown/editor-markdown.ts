import type { Editor, EditorOptions } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { REPLACES_FRONTMATTER } from "@/shared/document/schema/frontmatter";
import "./card-markdown";
import { type MarkdownEngine, readDocument, writeDocument } from "./engines";
import { normalizeMarkdown } from "./normalize-markdown";

/** The editors that read or write at this moment, the innermost last. */
const activeEditors: Editor[] = [];

/** Runs a step for which nodes may ask which editor they are read or written for. */
export function withActiveMarkdownEditor<Result>(editor: Editor, step: () => Result): Result {
  activeEditors.push(editor);
  try {
    return step();
  } finally {
    activeEditors.splice(activeEditors.lastIndexOf(editor), 1);
  }
}

export function getActiveMarkdownEditor(): Editor {
  const editor = activeEditors.at(-1);
  if (!editor) throw new Error("Markdown parsing or serialization requires an active editor");
  return editor;
}

/** The options with which an editor of that engine starts on a markdown text. */
export function getEditorContentOptions(
  engine: MarkdownEngine,
  markdown: string | null | undefined,
): Pick<Partial<EditorOptions>, "content" | "contentType"> {
  if (!markdown) return {};
  if (engine === "legacy") return { content: markdown };
  return { content: normalizeMarkdown(markdown), contentType: "markdown" };
}

export function getEditorMarkdown(editor: Editor): string {
  return serializeDocumentMarkdown(editor, editor.state.doc);
}

/** Replaces the editor's whole content in one transaction, which carries the given entries. */
export function setEditorMarkdown(
  editor: Editor,
  markdown: string,
  { meta = {} }: { readonly meta?: Readonly<Record<string, unknown>> } = {},
): void {
  const document = parseMarkdownDocument(editor, markdown) ?? editor.schema.topNodeType.createAndFill();
  if (!document) return;
  const { tr } = editor.state;
  tr.replaceWith(0, tr.doc.content.size, document.content);
  for (const [key, value] of Object.entries({ [REPLACES_FRONTMATTER]: true, ...meta }))
    tr.setMeta(key, value);
  editor.view.dispatch(tr);
}

/** The document that a markdown text makes; none when the editor's schema doesn't admit it. */
export function parseMarkdownDocument(editor: Editor, markdown: string): Node | null {
  return withActiveMarkdownEditor(editor, () => {
    try {
      const read = readDocument(engineOf(editor), editor.schema, markdown);
      const document = editor.storage.cardMarkdown?.completeCards(read) ?? read;
      document.check();
      return document;
    } catch {
      // The schema refused the result: callers take none for an answer.
      return null;
    }
  });
}

/** The markdown of a document, or of one node on its own. */
export function serializeDocumentMarkdown(editor: Editor, node: Node): string {
  return withActiveMarkdownEditor(editor, () =>
    writeDocument(engineOf(editor), editor.storage.cardMarkdown?.settleCards(node) ?? node),
  );
}

function engineOf(editor: Editor): MarkdownEngine {
  const engine = editor.storage.markdown?.engine;
  if (!engine) throw new Error("Legacy markdown serializer is not installed on this editor");
  return engine;
}
