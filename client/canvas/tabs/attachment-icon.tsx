/*
 * Turns an attachment's record into its small icon. The record's type decides: apps and context
 * resources have fixed icons, files get one by content type and filename, and external references
 * go to a second component, which tries what the reference itself offers before it falls back to
 * the chain link.
 */
import type { ExternalReferenceIcon as ExternalReferenceIconData } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";
import type { ShownAttachmentData } from "./canvas-attachments";

const SIZE = "size-3.5";

interface AttachmentIconProps {
  readonly attachment: ShownAttachmentData;
  readonly className?: string;
}

/** The icon of a kind of attachment, 14 px wide unless told otherwise. */
export function AttachmentIcon({ attachment, className }: AttachmentIconProps) {
  const classes = cn(SIZE, "shrink-0", className);
  switch (attachment.type) {
    case "app":
      return <Icon name="IconAppstore" className={classes} />;
    case "file": {
      const { content_type, filename } = attachment.file;
      return <FileTypeIcon contentType={content_type} filename={filename} className={classes} />;
    }
    case "external_reference":
      // Passes on the bare className, not classes, because ExternalReferenceIcon adds the size and
      // shrink-0 itself.
      return (
        <ExternalReferenceIcon icon={attachment.external_reference.display_icon} className={className} />
      );
    case "context_resource":
      return <Icon name="IconChainLink4" className={classes} />;
  }
}

interface ExternalReferenceIconProps {
  readonly icon: ExternalReferenceIconData | undefined;
  readonly className?: string | undefined;
}

/** The sign of an outside thing: an icon of ours, its own picture, or a chain link. */
export function ExternalReferenceIcon({ icon, className }: ExternalReferenceIconProps) {
  const classes = cn(SIZE, "shrink-0", className);
  // The icon's name arrives as data, so isIconName has to accept it before Icon gets it. A name
  // that it refuses falls through to the picture, if there is one.
  if (icon?.icon && isIconName(icon.icon)) return <Icon name={icon.icon} className={classes} />;
  if (icon?.image_url) return <img src={icon.image_url} alt="" className={cn("object-contain", classes)} />;
  return <Icon name="IconChainLink4" className={classes} />;
}
