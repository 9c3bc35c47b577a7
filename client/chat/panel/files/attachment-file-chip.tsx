/*
 * Shows an attachment as a small chip with a type icon and a name. useChatFileActions decides
 * whether a click does something: with onNavigate the chip is a button with a tooltip, without it
 * a plain box. The hook also holds the open state that ChatFilePreview reads and sets.
 */
import type { FileAttachment } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ChatFilePreview } from "./chat-file-preview";
import { useChatFileActions } from "./use-chat-file-actions";

/**
 * Shared by the plain box and the button, so both have the same size. The fixed width is what a
 * long name is truncated against.
 */
const CHIP_CLASSES =
  "posthog-sensitive flex h-8 w-52 items-center justify-start gap-2 rounded-md border border-border bg-card px-2 text-sm";

/** One of several files that were sent together. */
export function AttachmentFileChip({ attachment: { file } }: { readonly attachment: FileAttachment }) {
  const { hoverSublabel, onNavigate, isPreviewOpen, setIsPreviewOpen } = useChatFileActions({ file });
  const content = (
    <>
      <FileTypeIcon
        contentType={file?.content_type}
        filename={file?.filename}
        className="shrink-0 text-icon-stroke"
      />
      <span className="truncate">{file?.filename || "File"}</span>
    </>
  );
  // An attachment without a file also has a name here, as an empty or absent filename gives
  // "File".
  if (!onNavigate) return <div className={CHIP_CLASSES}>{content}</div>;
  return (
    <>
      <Tooltip content={hoverSublabel} side="top">
        <Button
          variant="base"
          size="fitContent"
          className={cn(CHIP_CLASSES, "hover:border-border-strong")}
          onClick={onNavigate}
        >
          {content}
        </Button>
      </Tooltip>
      <ChatFilePreview file={file} open={isPreviewOpen} onOpenChange={setIsPreviewOpen} />
    </>
  );
}
