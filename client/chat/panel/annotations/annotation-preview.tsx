import { pluralize } from "@/client/core/format/words";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

/** A comment on a file, or on a passage of an earlier message. */
export type AnnotationViewModel =
  | {
      readonly kind: "file";
      readonly id: string;
      readonly fileName: string;
      readonly contentType?: string;
      readonly body: string;
      readonly targetLabel?: string;
      readonly uploading?: boolean;
      /** In percents. */
      readonly uploadProgress?: number;
      readonly screenshotUrl?: string;
      readonly onOpenScreenshot?: () => void;
    }
  | {
      readonly kind: "chat_message";
      readonly id: string;
      readonly selectedText: string;
      readonly body: string;
    };

interface AnnotationPreviewProps {
  readonly annotations: readonly AnnotationViewModel[];
  readonly align?: "start" | "center" | "end";
  readonly compact?: boolean;
  readonly onDeleteAll?: () => void;
}

const alignClasses = { start: "self-start", center: "self-center", end: "self-end" } as const;

/** How many comments go with a message. */
export function AnnotationPreview({
  annotations,
  align = "end",
  compact = false,
  onDeleteAll,
}: AnnotationPreviewProps) {
  const count = annotations.length;
  const label = `${count} ${pluralize("annotation", count)}`;
  return (
    <span
      className={cn(
        "inline-flex h-6 max-w-full items-center gap-1.5 text-secondary-foreground text-xs",
        !compact && "rounded-md border border-border pr-1 pl-2",
        !compact && !onDeleteAll && "pr-2",
        alignClasses[align],
      )}
    >
      <Icon name="IconBubbleText" size={14} aria-label={compact ? label : undefined} className="shrink-0" />
      {compact ? count > 1 && count : <span className="truncate">{label}</span>}
      {onDeleteAll && (
        <IconButton
          label="Discard annotations"
          size="xxs"
          analyticsId="remove-annotations"
          analyticsCategory="canvas-chat"
          onClick={onDeleteAll}
        >
          <Icon name="IconCrossSmall" size={12} />
        </IconButton>
      )}
    </span>
  );
}
