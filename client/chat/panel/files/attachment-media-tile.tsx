/*
 * Shows a sent picture or film as a square tile that can be pressed. filePicture is asked first,
 * then isVideo; what is neither goes on to AttachmentFileChip. A picture is wrapped in ChatImage,
 * a film gets a still with a play mark, and both share one ChatFilePreview whose open state comes
 * from useChatFileActions.
 */
import { useId } from "react";
import type { FileAttachment, FileRecord } from "@/api/types";
import { ChatImage } from "@/client/chat/activity/chat-image";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { getLocalFileUrl } from "@/client/previews/files/stored-files";
import { AttachmentFileChip } from "./attachment-file-chip";
import { ChatFilePreview } from "./chat-file-preview";
import { filePicture, isVideo } from "./file-picture";
import { fileActionLabel } from "./file-texts";
import { StoredPicture } from "./stored-picture";
import { useChatFileActions } from "./use-chat-file-actions";

/**
 * The tile is positioned so that the play mark of VideoStill, which is absolute, centres on it.
 * Hidden overflow cuts the picture to the rounded corners.
 */
const TILE_CLASSES =
  "relative size-20 overflow-hidden rounded-lg border border-border bg-elevation-2 hover:border-border-strong";

/** One of several pictures and films that were sent together. */
export function AttachmentMediaTile({ attachment }: { readonly attachment: FileAttachment }) {
  const { file } = attachment;
  const { hoverSublabel, onNavigate, isPreviewOpen, setIsPreviewOpen } = useChatFileActions({ file });
  // The button's aria-label says what a press does and hides its content from the accessible name,
  // so aria-describedby points to the picture through this id.
  const pictureId = useId();
  const picture = filePicture(file);
  // The hooks stand above this return because React needs them in the same order on each render. A
  // missing file ends here too, and after this line file is known to be set.
  if (!file || !(picture || isVideo(file))) return <AttachmentFileChip attachment={attachment} />;
  // A file for which filePicture gives something is shown as a picture even if isVideo would
  // accept it as well.
  return (
    <>
      {picture ? (
        <ChatImage
          src={picture.src}
          alt={picture.alt}
          downloadUrl={picture.largeSrc}
          analyticsCategory="chat-history"
        >
          <Button
            variant="base"
            size="fitContent"
            aria-label={hoverSublabel}
            aria-describedby={pictureId}
            analyticsId="open-chat-image-attachment"
            analyticsCategory="chat-history"
            className={TILE_CLASSES}
            onClick={onNavigate}
          >
            <StoredPicture id={pictureId} picture={picture} className="size-full object-cover" />
          </Button>
        </ChatImage>
      ) : (
        <Tooltip content={hoverSublabel} side="top">
          <Button
            variant="base"
            size="fitContent"
            aria-label={fileActionLabel(file.filename, hoverSublabel)}
            className={TILE_CLASSES}
            onClick={onNavigate}
          >
            <VideoStill file={file} />
          </Button>
        </Tooltip>
      )}
      <ChatFilePreview file={file} open={isPreviewOpen} onOpenChange={setIsPreviewOpen} />
    </>
  );
}

/** The first picture of a film. */
function VideoStill({ file: { id, filename, signed_url: address } }: { readonly file: FileRecord }) {
  // The local address is used when signed_url is null or undefined. Loading metadata asks the
  // browser for no more than it needs to lay out the film, not for the whole of it.
  return (
    <>
      <video
        muted
        preload="metadata"
        src={address ?? getLocalFileUrl(id)}
        aria-label={filename}
        className="size-full object-cover"
      />
      <span className="absolute inset-0 m-auto flex size-7 items-center justify-center rounded-full bg-popover/90 text-foreground shadow-raised">
        <Icon name="IconPlay" size={14} />
      </span>
    </>
  );
}
