import { type RefObject, useLayoutEffect, useRef } from "react";
import { placeCaretAtEnd } from "./caret";
import { renderComposerContent, serializeComposerContent } from "./composer-content";
import type { ComposerAutocomplete } from "./composer-input";

interface SyncedValue {
  readonly value: string;
  readonly onChange: (value: string) => void;
  readonly editorRef: RefObject<HTMLDivElement | null>;
  readonly autocomplete: ComposerAutocomplete | undefined;
}

/**
 * Keeps the element showing what its owner holds. Gives the function that reports what was typed; such a value never
 * builds the element anew, which would cost the caret its place.
 */
export function useValueSync({ value, onChange, editorRef, autocomplete }: SyncedValue): () => void {
  const lastGiven = useRef<string>(undefined);
  const lastProduced = useRef("");

  // Before the next frame, so that a restored text is never seen missing.
  useLayoutEffect(() => {
    const editor = editorRef.current;
    if (!editor || value === lastGiven.current) return;
    lastGiven.current = value;
    if (value !== lastProduced.current && value !== serializeComposerContent(editor)) {
      renderComposerContent(editor, value);
      // Whoever is writing goes on behind the new text, not before it.
      if (document.activeElement === editor) placeCaretAtEnd(editor);
      autocomplete?.updateMatch();
    }
    lastProduced.current = value;
  });

  return () => {
    const editor = editorRef.current;
    if (!editor) return;
    const text = serializeComposerContent(editor);
    lastProduced.current = text;
    onChange(text);
    autocomplete?.updateMatch();
  };
}
