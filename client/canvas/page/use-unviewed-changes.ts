/*
 * Listens to the canvas's editor only while the text is loaded but out of sight, and until the
 * first change from the shared document.
 */
import type { EditorEvents } from "@tiptap/core";
import { useEffect, useState } from "react";
import { useCurrentContentEditor } from "@/client/editor/canvas-editor/current-editors";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";

/** Whether others have written in a canvas's text since this person last saw it. */
export function useUnviewedChanges(canvasId: string, isTextShown: boolean, isTextThere: boolean): boolean {
  const [hasChanged, setHasChanged] = useState(false);
  // Set during render, so React renders again before it paints; the check of hasChanged keeps this
  // from looping.
  if (isTextShown && hasChanged) setHasChanged(false);
  const editor = useCurrentContentEditor(canvasId);
  // One change is enough, so listening ends with it.
  const isListening = !isTextShown && isTextThere && !hasChanged;
  useEffect(() => {
    if (!editor || !isListening) return undefined;
    const notice = ({ transaction }: EditorEvents["update"]) => {
      if (isFromSharedDocument(transaction)) setHasChanged(true);
    };
    editor.on("update", notice);
    return () => void editor.off("update", notice);
  }, [editor, isListening]);
  return hasChanged;
}
