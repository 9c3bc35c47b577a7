/*
 * Draws one file as a card: a picture or preview above a strip with its names, or a single row
 * with an icon when it has neither. FileCard chooses between the two and passes the remaining
 * props on whole, so that each part takes what it needs. A press on the names calls onNavigate,
 * while a press on a picture opens a dialog instead. Download and menu stand beside the pressed
 * area, not inside it, so using them doesn't open the file as well. No component here keeps state
 * of its own.
 */
import type { KeyboardEvent, ReactNode } from "react";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogTitle,
  DialogTrigger,
} from "@/client/kit/overlays/dialog";

interface CardImage {
  readonly src: string;
  readonly alt: string;
  /** Shown when the picture is opened. */
  readonly largeSrc?: string | undefined;
}

interface ShownImage {
  readonly src: string;
  readonly alt: string;
  /**
   * The address of the large picture, or the same as `src` when the card has no larger one.
   */
  readonly downloadUrl: string;
}

interface FileCardProps {
  readonly label: string;
  readonly sublabel?: string | undefined;
  readonly icon?: IconName | undefined;
  readonly strokeWidth?: number | undefined;
  readonly image?: CardImage | undefined;
  /** Stands in place of a picture. */
  readonly preview?: ReactNode;
  readonly menu?: ReactNode;
  readonly onNavigate?: (() => void) | undefined;
  readonly onDownload?: (() => void) | undefined;
  /**
   * With "none" the card is as wide as it needs. The other two fill the row, and "end" moves the
   * card to its far side.
   */
  readonly align?: "none" | "start" | "end";
  readonly size?: "default" | "compact";
  readonly className?: string | undefined;
  readonly analyticsCategory?: string | undefined;
  readonly imageTriggerAnalyticsId?: string | undefined;
  /**
   * A renderer that returns null or undefined falls back to the plain picture, and so does the one
   * for the opened picture.
   */
  readonly renderImageTrigger?: ((image: ShownImage) => ReactNode) | undefined;
  readonly renderExpandedImage?: ((image: ShownImage) => ReactNode) | undefined;
}

/** A file with its picture, or with the icon of its kind. */
export function FileCard({ align = "none", className, ...props }: FileCardProps) {
  // An image wins over a preview when both are given. An empty preview counts as none, so the file
  // gets the row with its icon.
  const hasPreview = Boolean(props.image || props.preview);
  const card = hasPreview ? <PreviewCard {...props} /> : <FileChip {...props} />;
  return (
    <div
      data-slot="file-card"
      className={cn(
        align === "none" ? "inline-flex max-w-full" : "flex w-full",
        align === "end" && "justify-end",
        className,
      )}
    >
      {card}
    </div>
  );
}

type CardProps = Omit<FileCardProps, "align" | "className">;

/**
 * The focus outline is drawn inwards because both cards clip what goes beyond their edges.
 * `min-w-0` lets the names shrink and be cut short instead of pushing the actions out.
 */
const FACE_CLASSES =
  "flex min-w-0 flex-1 items-center gap-1.5 self-stretch px-2 focus-visible:-outline-offset-2";

/**
 * Takes `onNavigate` out of the props before they reach Picture, so the picture opens its dialog
 * and only the strip below leads to the file. In the compact size, the picture's h-16 and the
 * strip's h-8 add up to the card's h-24: change them together.
 */
function PreviewCard({ size, image, preview, onNavigate, ...props }: CardProps) {
  const isCompact = size === "compact";
  return (
    <div
      className={cn(
        "flex flex-col overflow-hidden rounded-lg border border-border bg-elevation-1",
        isCompact ? "h-24 w-36" : "w-fit max-w-80",
      )}
    >
      <div className={cn("relative overflow-hidden bg-muted", isCompact ? "h-16" : "h-32")}>
        {image ? <Picture image={image} {...props} /> : <Pressable onPress={onNavigate}>{preview}</Pressable>}
      </div>
      <div
        className={cn("flex min-w-0 items-center border-border border-t text-xs", isCompact ? "h-8" : "h-9")}
      >
        <Pressable onPress={onNavigate} className={FACE_CLASSES}>
          <FileNames {...props} />
        </Pressable>
        <FileActions {...props} />
      </div>
    </div>
  );
}

/**
 * Ignores `size`: this row has one height. It is also the only shape that draws `icon` and
 * `strokeWidth`.
 */
function FileChip({ icon = "IconFiles", strokeWidth, onNavigate, ...props }: CardProps) {
  return (
    <div className="flex h-8 min-w-0 max-w-72 items-center overflow-hidden rounded-md border border-border bg-elevation-1 text-xs">
      <Pressable onPress={onNavigate} className={FACE_CLASSES}>
        <Icon name={icon} strokeWidth={strokeWidth} className="shrink-0 text-icon-stroke" />
        <FileNames {...props} />
      </Pressable>
      <FileActions {...props} />
    </div>
  );
}

function FileNames({ label, sublabel }: CardProps) {
  return (
    <span className="flex min-w-0 flex-1 flex-col">
      <TruncatedText>{label}</TruncatedText>
      {sublabel && <span className="truncate text-muted-foreground text-xxs">{sublabel}</span>}
    </span>
  );
}

/** Beside what is pressed to open the file: a button can't hold others. */
function FileActions({ label, menu, onDownload }: CardProps) {
  // An empty span would still take up its padding at the end of the card.
  if (!onDownload && !menu) return null;
  return (
    <span className="flex shrink-0 items-center gap-1 pe-1.5">
      {onDownload && (
        <Button
          variant="ghost"
          size="iconXs"
          data-file-download
          aria-label={`Download ${label}`}
          onClick={(event) => {
            // The card may stand inside something that reacts to clicks. This keeps a link around
            // it from being followed and outer handlers from running.
            event.preventDefault();
            event.stopPropagation();
            onDownload();
          }}
        >
          <Icon name="IconShareArrowDown" size={14} />
        </Button>
      )}
      {menu}
    </span>
  );
}

type PictureProps = CardProps & { readonly image: CardImage };

/** Opens large at a press. */
function Picture({
  image: { src, alt, largeSrc = src },
  label,
  sublabel,
  analyticsCategory,
  imageTriggerAnalyticsId,
  renderImageTrigger,
  renderExpandedImage,
}: PictureProps) {
  // Without a `largeSrc`, a card for "a.png" shows and opens "a.png". With "b.png" as `largeSrc`,
  // the card still shows "a.png", while the dialog and `downloadUrl` use "b.png".
  const shown: ShownImage = { src, alt, downloadUrl: largeSrc };
  return (
    <Dialog>
      <DialogTrigger
        variant="base"
        size="fitContent"
        analyticsId={imageTriggerAnalyticsId}
        analyticsCategory={analyticsCategory}
        aria-label={`Open ${label}`}
        className="absolute inset-0 rounded-none hover:opacity-80"
      >
        {renderImageTrigger?.(shown) ?? <img src={src} alt={alt} className="size-full object-cover" />}
      </DialogTrigger>
      <DialogContent showCloseButton={false} className="w-fit max-w-[90vw]" innerClassName="p-0">
        <DialogTitle className="sr-only">{label}</DialogTitle>
        <DialogDescription className="sr-only">{sublabel}</DialogDescription>
        {renderExpandedImage?.(shown) ?? (
          <img src={largeSrc} alt={alt} className="max-h-[85vh] max-w-[90vw] object-contain" />
        )}
      </DialogContent>
    </Dialog>
  );
}

interface PressableProps {
  readonly onPress: (() => void) | undefined;
  readonly className?: string;
  readonly children: ReactNode;
}

/** A `div`, since a preview stands in it. It can be pressed where it leads somewhere. */
function Pressable({ onPress, className, children }: PressableProps) {
  // With nowhere to lead, it gets no role and no tab stop, so the keyboard passes over it.
  if (!onPress) return <div className={className}>{children}</div>;
  const pressByKey = (event: KeyboardEvent) => {
    // Keys pressed on something inside the preview bubble up to here. Without the comparison of
    // targets, Enter on a link in the preview would open the file too.
    if (event.target !== event.currentTarget || (event.key !== "Enter" && event.key !== " ")) return;
    // Space would otherwise scroll the page. A `div` doesn't turn keys into clicks as a button
    // does, so the press is made by hand.
    event.preventDefault();
    onPress();
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button can't hold a preview.
    <div
      role="button"
      tabIndex={0}
      onClick={onPress}
      onKeyDown={pressByKey}
      className={cn("cursor-pointer hover:bg-accent", className)}
    >
      {children}
    </div>
  );
}
