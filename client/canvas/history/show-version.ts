import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import type { CanvasHistoryEntry } from "@/api/types";
import { diffNodeLists } from "@/client/editor/diff/diff-nodes";
import { readStoredText } from "@/client/editor/diff/stored-text";
import { parseMarkdownDocument } from "@/shared/document/markdown/editor-markdown";

/** Whoever goes through the versions one by one sees each of them twice. */
const knownTexts = new WeakMap<Editor, WeakMap<CanvasHistoryEntry, Node | null>>();

/** A version's text, as its editor shows it; null when it can't be read. */
export function textOfVersion(editor: Editor, version: CanvasHistoryEntry): Node | null {
  const texts = knownTexts.get(editor) ?? new WeakMap<CanvasHistoryEntry, Node | null>();
  knownTexts.set(editor, texts);
  const known = texts.get(version);
  if (known !== undefined) return known;
  const text = readText(editor, version);
  texts.set(version, text);
  return text;
}

function readText(editor: Editor, { content, content_yjs_data: state }: CanvasHistoryEntry): Node | null {
  if (state) {
    try {
      return readStoredText(editor.schema, state);
    } catch {
      // Its words may be there as markdown.
    }
  }
  return typeof content === "string" ? parseMarkdownDocument(editor, content) : null;
}

/** Lets an editor show a version, with what changed since the one before it. */
export function showVersion(
  editor: Editor,
  version: CanvasHistoryEntry,
  previous: CanvasHistoryEntry | undefined,
): void {
  const text = textOfVersion(editor, version);
  if (!text) return;
  const before = previous ? textOfVersion(editor, previous) : null;
  editor.storage.snapshotDiff.oldSnapshot = before;
  editor.storage.snapshotDiff.newSnapshot = text;
  editor.storage.snapshotDiff.diffs = before ? diffNodeLists(before.children, text.children) : [];
  const { tr } = editor.state;
  editor.view.dispatch(tr.replaceWith(0, tr.doc.content.size, text.content));
}
