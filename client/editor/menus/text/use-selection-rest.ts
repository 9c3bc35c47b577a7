import type { Editor } from "@tiptap/core";
import type { Transaction } from "@tiptap/pm/state";
import { useEffect, useState } from "react";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";

const REST_MS = 200;

interface SelectionRest {
  /** Whether somebody is still selecting text. */
  readonly isMoving: boolean;
  readonly endMoving: () => void;
}

/** Tells when a selection rests. One that moves because others write above it rests all the same. */
export function useSelectionRest(editor: Editor): SelectionRest {
  const [isMoving, setIsMoving] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const move = ({ transaction }: { readonly transaction: Transaction }) => {
      if (transaction.selection.empty || isFromSharedDocument(transaction)) return;
      setIsMoving(true);
      clearTimeout(timer);
      timer = setTimeout(() => setIsMoving(false), REST_MS);
    };
    editor.on("selectionUpdate", move);
    return () => {
      editor.off("selectionUpdate", move);
      clearTimeout(timer);
    };
  }, [editor]);
  return { isMoving, endMoving: () => setIsMoving(false) };
}
