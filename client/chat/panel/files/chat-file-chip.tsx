/*
 * Shows a file of the chat as a QuoteChip with its name. Its click handler puts an image into
 * state for PictureDialog, and downloads other files through downloadStoredFile. Without a file
 * the chip reads "File" and has no action.
 */
import { use, useState } from "react";
import type { FileRecord } from "@/api/types";
import { PictureDialog, type ShownPicture } from "@/client/chat/composer/picture-dialog";
import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { downloadStoredFile } from "@/client/previews/stored-files";
import { CanvasFileContext } from "./canvas-file-context";

interface ChatFileChipProps {
  readonly file: FileRecord | null | undefined;
  readonly align: "start" | "end";
  readonly analyticsId: string;
}

/** A file of the chat by its name. A click opens it beside the canvas's text, shows a picture or saves the file. */
export function ChatFileChip({ file, align, analyticsId }: ChatFileChipProps) {
  // Null means that no picture is shown; closing the dialog sets it back.
  const [picture, setPicture] = useState<ShownPicture | null>(null);
  const findCanvasFile = use(CanvasFileContext);
  if (!file) {
    return (
      <QuoteChip icon="IconFileBend" align={align}>
        File
      </QuoteChip>
    );
  }

  const { id, filename, signed_url: address } = file;
  // Takes both an address and an image type: "image/png" with an address passes, while
  // "application/pdf", a missing type or a missing address doesn't.
  const isPicture = Boolean(address && file.content_type?.startsWith("image/"));
  const openInCanvas = findCanvasFile?.(id);
  const open = async () => {
    if (openInCanvas) {
      openInCanvas();
      return;
    }
    // The address is tested again because isPicture is a plain boolean, from which TypeScript
    // can't tell that the address is set.
    if (isPicture && address) {
      setPicture({ name: filename, address });
      return;
    }
    try {
      // Awaited inside the try, so that a failed download reaches the toast instead of becoming an
      // unhandled rejection.
      await downloadStoredFile(id, filename);
    } catch (error) {
      showErrorToast(error, "Failed to download file");
    }
  };
  return (
    <>
      <QuoteChip
        icon="IconFileBend"
        align={align}
        action={{
          hint: openInCanvas ? "Open in Library" : isPicture ? "Preview file" : "Download",
          analyticsId,
          // The promise can be dropped, as a failed download is handled within open.
          onClick: () => void open(),
        }}
      >
        {filename}
      </QuoteChip>
      <PictureDialog picture={picture} onClose={() => setPicture(null)} />
    </>
  );
}
