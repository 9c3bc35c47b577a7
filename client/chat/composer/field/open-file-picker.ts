/*
 * Opens a file dialog through an input that never joins the page, and tells the composer when this
 * interaction begins and ends. Chosen files are handed over before the end is told.
 */
import { notifyComposerInteraction } from "@/client/core/ui/composer-interaction";

interface FilePickerCallbacks {
  readonly onFiles: (files: readonly File[]) => void;
  readonly onFilesSelected?: () => void;
}

/** Opens the system's dialog to choose files. */
export function openFilePicker({ onFiles, onFilesSelected }: FilePickerCallbacks): void {
  const input = document.createElement("input");
  input.type = "file";
  input.multiple = true;

  const ended = new AbortController();
  const end = () => {
    // A choice and the returning focus both lead here. The first to come tells the end, and
    // aborting also removes the focus listener.
    if (ended.signal.aborted) return;
    ended.abort();
    notifyComposerInteraction(false);
  };
  input.addEventListener("change", () => {
    const files = [...(input.files ?? [])];
    if (files.length > 0) {
      onFiles(files);
      onFilesSelected?.();
    }
    end();
  });
  // The window has its focus back before the choice is told.
  window.addEventListener("focus", () => requestAnimationFrame(end), { signal: ended.signal });

  notifyComposerInteraction(true);
  input.click();
}
