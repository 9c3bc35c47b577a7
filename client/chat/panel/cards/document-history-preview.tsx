import "@/client/editor/canvas-editor/document.css";
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { useEditor } from "@tiptap/react";
import { useState } from "react";
import { useEditorFeatures, useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import { keepAttributes } from "@/client/editor/canvas-editor/known-attributes";
import { LastingEditorContent } from "@/client/editor/canvas-editor/lasting-editor-content";
import { readStoredText } from "@/client/editor/diff/stored-text";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { parseMarkdownDocument } from "@/shared/document/markdown/editor-markdown";

/** More than fits into the thumbnail, in the measure of a document's positions. */
const SHOWN_SIZE = 2000;

export interface DocumentHistoryPreviewProps {
  /** The version's text as markdown, for versions without a document state that can be read. */
  readonly content: string | null | undefined;
  /** The stored shared document, as the service sends it. */
  readonly state: string | null | undefined;
}

/** The beginning of a version of a canvas's text, at half its size. Screen readers pass over it. */
export function DocumentHistoryPreview({ content, state }: DocumentHistoryPreviewProps) {
  const markdownEngine = useMarkdownEngine();
  const features = useEditorFeatures();
  const [extensions] = useState(() =>
    createCanvasEditorExtensions({ markdownEngine, disableUndoRedo: true, allowTableHeaderCells: true }),
  );
  const editor = useEditor(
    {
      extensions,
      editable: false,
      autofocus: false,
      enableContentCheck: false,
      immediatelyRender: true,
      shouldRerenderOnTransaction: false,
      editorProps: {
        attributes: {
          class: "korvel-markdown notes-editor document-history-preview-editor",
          autocomplete: "off",
          autocorrect: "off",
          autocapitalize: "off",
          spellcheck: "false",
        },
      },
      onBeforeCreate: ({ editor: created }) => {
        created.storage.features = features;
        keepAttributes(created);
        // A document of its own: what was restored in a shared one would reach everybody who has it open.
        const text = readVersion(created, { content, state });
        created.options.content = text?.cut(0, Math.min(text.content.size, SHOWN_SIZE)).toJSON() ?? null;
      },
    },
    [content, state],
  );
  return (
    <div
      inert
      aria-hidden
      data-testid="document-history-preview-content"
      className="posthog-sensitive pointer-events-none h-[452px] select-none overflow-hidden"
    >
      <div className="edits-disabled w-[200%] origin-top-left scale-50 px-10 py-8">
        <LastingEditorContent key={editor.instanceId} editor={editor} />
      </div>
    </div>
  );
}

function readVersion(editor: Editor, { content, state }: DocumentHistoryPreviewProps): Node | null {
  if (state) {
    try {
      return readStoredText(editor.schema, state);
    } catch {
      // Its words may be there as markdown.
    }
  }
  return parseMarkdownDocument(editor, content ?? "");
}
