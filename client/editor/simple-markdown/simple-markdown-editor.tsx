/*
 * Shows a markdown string as an editable rich text and reports each edit as markdown. The owner
 * holds the text: edits go out through onChange and come back as value. A ref remembers the last
 * text that both sides know, which tells a returning edit from a new text, and only a new one is
 * written into the editor. Options that build the editor are made once; later changes of value and
 * disabled go through effects.
 */
import "./simple-markdown-editor.css";
import { EditorContent, useEditor } from "@tiptap/react";
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import type { CanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { cn } from "@/client/kit/cn";
import {
  getEditorContentOptions,
  getEditorMarkdown,
  setEditorMarkdown,
} from "@/shared/document/markdown/editor-markdown";
import type { MarkdownEngine } from "@/shared/document/markdown/engines";
import { createSimpleMarkdownExtensions } from "./simple-markdown-extensions";
import { SimpleMarkdownToolbar } from "./simple-markdown-toolbar";

export interface SimpleMarkdownEditorProps {
  readonly value: string;
  readonly onChange: (markdown: string) => void;
  readonly placeholder?: string;
  readonly className?: string;
  readonly editorClassName?: string;
  readonly disabled?: boolean;
  readonly autoFocus?: boolean;
  readonly markdownEngine?: MarkdownEngine;
  readonly canvasApi?: CanvasApi;
}

/** A field for a formatted text that belongs to no shared document. */
export function SimpleMarkdownEditor({
  value,
  onChange,
  placeholder = "Start writing...",
  className,
  editorClassName,
  disabled = false,
  autoFocus = false,
  markdownEngine = "legacy",
  canvasApi,
}: SimpleMarkdownEditorProps) {
  // The initializer runs on the first render only. A later change of markdownEngine, placeholder,
  // editorClassName or autoFocus therefore has no effect on these options.
  const [options] = useState(() => ({
    ...getEditorContentOptions(markdownEngine, value),
    extensions: createSimpleMarkdownExtensions(markdownEngine, placeholder),
    autofocus: autoFocus,
    immediatelyRender: true,
    shouldRerenderOnTransaction: false,
    editorProps: {
      attributes: {
        class: cn(
          "korvel-markdown simple-markdown-editor prose prose-sm min-h-[120px] max-w-none outline-none",
          editorClassName,
        ),
        "aria-label": placeholder,
        "aria-multiline": "true",
      },
    },
  }));
  const editor = useEditor({ ...options, editable: !disabled });

  // Has no dependency list, so the connection is renewed after every render and follows a
  // canvasApi that changes.
  useLayoutEffect(() => {
    if (canvasApi) connectToPage(editor, { canvasApi });
  });

  useEffect(() => {
    // The second argument keeps setEditable from emitting an update. Otherwise, enabling or
    // disabling the field would reach onChange as if somebody had typed.
    if (editor.options.editable === disabled) editor.setEditable(!disabled, false);
  }, [editor, disabled]);

  // What the owner and the field last agreed upon: a text that only comes back moves no caret.
  const agreed = useRef(value);
  // Sets agreed before it calls onChange, so the value that the owner sends back already matches.
  // As an effect event it sees the newest onChange without subscribing again.
  const report = useEffectEvent(() => {
    agreed.current = getEditorMarkdown(editor);
    onChange(agreed.current);
  });
  useEffect(() => {
    const reportChange = () => report();
    editor.on("update", reportChange);
    return () => void editor.off("update", reportChange);
  }, [editor]);

  useEffect(() => {
    // After typing "a", agreed is "a" and the returning "a" stops here. A "b" from elsewhere goes
    // on, and is written with preventUpdate so that it isn't reported. On mount the two are equal,
    // so the first text isn't written twice.
    if (value === agreed.current) return;
    agreed.current = value;
    // The document may already say the same, and rewriting it would only disturb the selection.
    if (value === getEditorMarkdown(editor)) return;
    setEditorMarkdown(editor, value, { meta: { preventUpdate: true } });
  }, [editor, value]);

  return (
    <div className={cn(disabled && "cursor-not-allowed opacity-50", className)}>
      <SimpleMarkdownToolbar editor={editor} />
      <EditorContent
        editor={editor}
        className={cn(
          "rounded-md border border-border-strong bg-elevation-1 px-3 py-2 shadow-button",
          "transition-[border-color] focus-within:border-foreground",
          disabled && "pointer-events-none",
        )}
      />
    </div>
  );
}
