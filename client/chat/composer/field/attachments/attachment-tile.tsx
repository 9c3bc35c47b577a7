/*
 * Draws an attachment either as a picture in a square frame or as a row with icon and name. The
 * tile picks the picture when it has an address that has not failed to load, and falls back to the
 * row otherwise. Frame, row and both remove buttons are exported separately, so other kinds of
 * attachment can be built from the same pieces.
 */
import { type ReactNode, useState } from "react";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface AttachmentTileProps {
  /**
   * Names the row, and serves the picture as tooltip and accessible label, since its image has an
   * empty alt text.
   */
  readonly fileName: string;
  /** The address of a picture's bytes; nothing for other files. */
  readonly blobUrl?: string | null | undefined;
  /**
   * Without it the row shows no remove button.
   */
  readonly onDelete?: (() => void) | undefined;
  /** Opens the picture. */
  readonly onClick?: (() => void) | undefined;
}

/** A file that waits to be sent: a picture as itself, others by their name. */
export function AttachmentTile({ fileName, blobUrl, onDelete, onClick }: AttachmentTileProps) {
  // The address of a picture that was kept with a draft ends after some days.
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null);
  // Shared by both forms, so removing is labelled and counted alike whichever one is shown.
  const remove = { label: "Discard file", analyticsId: "remove-file-attachment", onClick: onDelete };
  // The failed address itself is compared, not a mere flag. If "/a.png" fails the row appears, but
  // a later "/b.png" differs from it and is tried as a picture again.
  if (!blobUrl || blobUrl === brokenUrl) {
    return (
      <FileRow
        icon={
          <FileTypeIcon contentType={undefined} filename={fileName} className="shrink-0 text-icon-stroke" />
        }
        fileName={fileName}
        end={onDelete && <RowRemoveButton {...remove} />}
      />
    );
  }
  return (
    <PictureFrame corner={<CornerRemoveButton {...remove} />}>
      <Tooltip content={fileName} side="top">
        <Button
          variant="base"
          size="fitContent"
          aria-label={fileName}
          analyticsId="view-image-attachment"
          analyticsCategory="canvas-chat"
          onClick={onClick}
          className={cn("size-full rounded-md", !onClick && "cursor-default")}
        >
          <img
            src={blobUrl}
            alt=""
            className="size-full rounded-md object-contain"
            onError={() => setBrokenUrl(blobUrl)}
          />
        </Button>
      </Tooltip>
    </PictureFrame>
  );
}

interface FileRowProps {
  readonly icon: ReactNode;
  readonly fileName: string;
  /**
   * May be empty. The name is then the last child, and the row widens its right padding to make up
   * for the missing button.
   */
  readonly end: ReactNode;
}

/**
 * The width stays between 12 and 25 characters, and a longer name is truncated so that icon and
 * end keep their room.
 */
export function FileRow({ icon, fileName, end }: FileRowProps) {
  return (
    <div className="flex h-8 min-w-[12ch] max-w-[25ch] items-center gap-2 rounded-md border border-border bg-elevation-1 pr-1 pl-2 text-sm last:pr-2">
      {icon}
      <TruncatedText className="min-w-0 flex-1">{fileName}</TruncatedText>
      {end}
    </div>
  );
}

interface PictureFrameProps {
  readonly corner: ReactNode;
  readonly children: ReactNode;
}

/**
 * The frame is positioned so that the corner can be placed against it. The corner comes after the
 * children and therefore lies above the picture.
 */
export function PictureFrame({ corner, children }: PictureFrameProps) {
  return (
    <div className="relative size-12 shrink-0 rounded-md bg-black">
      {children}
      {corner}
    </div>
  );
}

/**
 * The label is both the tooltip and the accessible name, as the buttons show only a cross.
 */
interface RemoveButtonProps {
  readonly label: string;
  readonly analyticsId: string;
  readonly onClick: (() => void) | undefined;
}

export function RowRemoveButton({ label, ...props }: RemoveButtonProps) {
  return (
    <IconButton label={label} side="top" size="iconXs" analyticsCategory="canvas-chat" {...props}>
      <Icon name="IconCrossSmall" size={14} />
    </IconButton>
  );
}

/**
 * Hangs slightly over the edge and needs a positioned parent such as PictureFrame. The class comes
 * after the spread props, so they can't replace its placement.
 */
export function CornerRemoveButton({ label, ...props }: RemoveButtonProps) {
  return (
    <Tooltip content={label} side="top">
      <Button
        variant="contrast"
        size="fitContent"
        aria-label={label}
        analyticsCategory="canvas-chat"
        {...props}
        className="-top-1.5 -right-1.5 absolute size-4 rounded-full"
      >
        <Icon name="IconCrossSmall" size={10} />
      </Button>
    </Tooltip>
  );
}
