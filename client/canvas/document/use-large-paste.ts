/*
 * Gives the editor a paste handler whose answer tells who deals with the paste: false leaves it to
 * the editor, true means it has been handled here. A paste is classified by its plain text and
 * HTML, and one that is too large becomes a text file under a free name. The names given out are
 * remembered across renders, because the canvas may list a new file only later.
 */
import { useRef } from "react";
import type { Canvas } from "@/api/types";
import {
  attachmentName,
  listedAttachments,
  shownAttachmentData,
} from "@/client/canvas/tabs/canvas-attachments";
import type { PasteHandler } from "@/client/editor/canvas-editor/editor-host";
import { showErrorToast, showInfoToast } from "@/client/kit/feedback/show-toasts";
import { classifyPaste, PASTE_THRESHOLDS } from "./classify-paste";
import { uniqueFileName } from "./unique-file-name";

interface LargePasteOptions {
  readonly canvas: Canvas;
  readonly onAddLibraryFiles: (files: readonly File[]) => Promise<unknown>;
}

/** Takes what is too large for a document out of the editor's hands: it becomes a file beside the document. */
export function useLargePaste({ canvas, onAddLibraryFiles }: LargePasteOptions): PasteHandler {
  /** Names of files that the canvas may not list yet. */
  const issued = useRef({ canvasId: canvas.id, names: new Set<string>() });

  return function handleLargePaste(data) {
    // Pasted files are left to the editor; only text is measured here.
    if (data.files.length > 0) return false;
    const pasted = { text: data.getData("text/plain"), html: data.getData("text/html") };
    const paste = classifyPaste(pasted, PASTE_THRESHOLDS);
    if (paste.kind === "usual") return false;
    // Still answered with true, so that the editor doesn't insert what was just refused.
    if (paste.kind === "unusable") {
      showErrorToast("This paste is too large and has no usable plain text.");
      return true;
    }

    // The hook can outlive a change of canvas, and names given out for one must not count as taken
    // in another.
    if (issued.current.canvasId !== canvas.id) issued.current = { canvasId: canvas.id, names: new Set() };
    const { names } = issued.current;
    // With "Pasted text.txt" listed and "Pasted text 2.txt" given out a moment ago, this yields
    // "Pasted text 3.txt".
    const name = uniqueFileName("Pasted text.txt", [...fileNames(canvas), ...names]);
    names.add(name);
    showInfoToast("Adding large paste to Library", { description: `${name} is uploading.` });
    const file = new File([paste.text], name, { type: "text/plain" });
    // Not awaited: the handler has to answer at once, so a failure shows up later as a toast.
    onAddLibraryFiles([file]).catch(() => showErrorToast(`Could not add ${name} to Library`));
    return true;
  };
}

function fileNames(canvas: Canvas): string[] {
  return listedAttachments(canvas).flatMap(({ data, name }) => {
    const shown = shownAttachmentData(data);
    return shown?.type === "file" ? [attachmentName(shown, name)] : [];
  });
}
