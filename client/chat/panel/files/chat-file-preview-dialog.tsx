/*
 * Shows a file in a large dialog, with a header of name, preview controls, download and close
 * above a FilePreview. The caller owns the open state and hears of changes through onOpenChange.
 * ChatFilePreview loads this module with a dynamic import on the first opening, so a static import
 * of the component elsewhere would defeat that delay; its props type can be imported freely.
 */
import type { FileRecord } from "@/api/types";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { downloadFile } from "@/client/previews/files/download-file";
import { FilePreview } from "@/client/previews/files/file-preview";
import { PreviewHeaderSlots } from "@/client/previews/header/preview-header";
import { PreviewHeaderProvider } from "@/client/previews/header/preview-header-provider";

export interface ChatFilePreviewDialogProps {
  readonly file: FileRecord | null | undefined;
  readonly open: boolean;
  /**
   * Gets the state that is asked for; the dialog closes once the caller passes it back as open.
   */
  readonly onOpenChange: (open: boolean) => void;
}

/** A file of the chat over the page, as large as the window allows. */
export function ChatFilePreviewDialog({ file, open, onOpenChange }: ChatFilePreviewDialogProps) {
  // Without a file nothing is drawn, even while open is true.
  if (!file) return null;
  const { filename, content_type: contentType } = file;
  // The smaller of two sizes wins. With 16px to the rem, a window 800px high gives 760px, from
  // 95vh, and one 1200px high gives 896px, from 56rem. The built-in close button is off because
  // the header has its own. PreviewHeaderSlots and FilePreview must stay within the same
  // PreviewHeaderProvider to share its context. The body's min-h-0 lets it shrink below the height
  // of its content, so a long file doesn't push past the dialog's edge.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        showCloseButton={false}
        className="h-[min(95vh,56rem)] max-h-none w-[min(90vw,64rem)] max-w-none"
        innerClassName="gap-0 overflow-hidden p-0"
      >
        <PreviewHeaderProvider>
          <header className="flex h-12 shrink-0 items-center gap-1 border-border border-b pr-2.5 pl-4">
            <FileTypeIcon
              contentType={contentType}
              filename={filename}
              className="shrink-0 text-icon-stroke"
            />
            <DialogTitle className="posthog-sensitive mr-auto min-w-0 pl-1.5 font-medium text-sm">
              <TruncatedText>{filename || "File"}</TruncatedText>
            </DialogTitle>
            <DialogDescription className="sr-only">File preview</DialogDescription>
            <PreviewHeaderSlots />
            <Tooltip content="Download">
              <Button
                variant="ghost"
                aria-label={`Download ${filename}`}
                size="iconSm"
                analyticsId="download-chat-file-preview"
                analyticsCategory="chat-history"
                onClick={() => void downloadFile(file)}
              >
                <Icon name="IconArrowInbox" />
              </Button>
            </Tooltip>
            <Tooltip content="Close">
              <DialogClose size="iconSm" aria-label="Close">
                <Icon name="IconCrossLarge" />
              </DialogClose>
            </Tooltip>
          </header>
          <div className="flex min-h-0 flex-1 flex-col">
            <FilePreview file={file} label={filename} />
          </div>
        </PreviewHeaderProvider>
      </DialogContent>
    </Dialog>
  );
}
