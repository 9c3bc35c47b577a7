/*
 * Shows a picture as a thumbnail that opens a dialog with the large version. Both are a
 * `StoredPicture` of the same addresses, and each notices by itself when its address has stopped
 * working. `ChatImage` wraps only the thumbnail and is given the large address for downloads.
 */
import { ChatImage } from "@/client/chat/activity/chat-image";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogTitle,
  DialogTrigger,
} from "@/client/kit/overlays/dialog";
import type { FilePicture } from "./file-picture";
import { StoredPicture } from "./stored-picture";

interface ChatPictureProps {
  readonly picture: FilePicture;
  readonly label: string;
  /**
   * Like the label, it is hidden from view in the dialog and serves as its description for screen
   * readers.
   */
  readonly sublabel: string;
}

/** A picture of the chat, which opens as large as the window allows. */
export function ChatPicture({ picture, label, sublabel }: ChatPictureProps) {
  // Without a large version the small one is downloaded. `StoredPicture` falls back in the same
  // way, so the dialog shows the same picture that the download gives.
  const { src, largeSrc = src, alt } = picture;
  return (
    <Dialog>
      <ChatImage src={src} alt={alt} downloadUrl={largeSrc} analyticsCategory="chat-history">
        <DialogTrigger
          variant="base"
          size="fitContent"
          analyticsId="view-image-attachment"
          analyticsCategory="chat-history"
          className="flex min-h-16 w-full rounded-none border-border border-b bg-elevation-2 -outline-offset-2 active:translate-none active:scale-none"
        >
          <StoredPicture picture={picture} className="max-h-64 max-w-full object-contain" />
        </DialogTrigger>
      </ChatImage>
      <DialogContent
        showCloseButton={false}
        className="w-auto max-w-[90vw] border-0 bg-transparent shadow-none"
        innerClassName="p-0"
      >
        <DialogTitle className="sr-only">{label}</DialogTitle>
        <DialogDescription className="sr-only">{sublabel}</DialogDescription>
        <StoredPicture
          picture={picture}
          isLarge
          className="max-h-[85vh] max-w-full rounded-md object-contain"
        />
      </DialogContent>
    </Dialog>
  );
}
