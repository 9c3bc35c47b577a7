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
  readonly align?: "none" | "start" | "end";
  readonly size?: "default" | "compact";
  readonly className?: string | undefined;
  readonly analyticsCategory?: string | undefined;
  readonly imageTriggerAnalyticsId?: string | undefined;
  readonly renderImageTrigger?: ((image: ShownImage) => ReactNode) | undefined;
  readonly renderExpandedImage?: ((image: ShownImage) => ReactNode) | undefined;
}

/** A file with its picture, or with the icon of its kind. */
export function FileCard({ align = "none", className, ...props }: FileCardProps) {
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
      <Pressable
        onPress={onNavigate}
        className={cn(
          "flex min-w-0 items-center gap-1 border-border border-t px-2 text-xs",
          isCompact ? "h-8" : "h-9",
        )}
      >
        <FileNames {...props} />
      </Pressable>
    </div>
  );
}

function FileChip({ icon = "IconFiles", strokeWidth, onNavigate, ...props }: CardProps) {
  return (
    <Pressable
      onPress={onNavigate}
      className="flex h-8 min-w-0 max-w-72 items-center gap-1.5 rounded-md border border-border bg-elevation-1 px-2 text-xs"
    >
      <Icon name={icon} strokeWidth={strokeWidth} className="shrink-0 text-icon-stroke" />
      <FileNames {...props} />
    </Pressable>
  );
}

function FileNames({ label, sublabel, menu, onDownload }: CardProps) {
  return (
    <>
      <span className="flex min-w-0 flex-1 flex-col">
        <TruncatedText>{label}</TruncatedText>
        {sublabel && <span className="truncate text-muted-foreground text-xxs">{sublabel}</span>}
      </span>
      {onDownload && (
        <Button
          variant="ghost"
          size="iconXs"
          data-file-download
          aria-label={`Download ${label}`}
          onClick={(event) => {
            event.preventDefault();
            event.stopPropagation();
            onDownload();
          }}
        >
          <Icon name="IconShareArrowDown" size={14} />
        </Button>
      )}
      {menu}
    </>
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

/** A `div`, since buttons stand in it. It can be pressed where it leads somewhere. */
function Pressable({ onPress, className, children }: PressableProps) {
  if (!onPress) return <div className={className}>{children}</div>;
  const pressByKey = (event: KeyboardEvent) => {
    if (event.target !== event.currentTarget || (event.key !== "Enter" && event.key !== " ")) return;
    event.preventDefault();
    onPress();
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button can't hold the buttons of the card.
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
