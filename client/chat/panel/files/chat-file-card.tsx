import { IconTile } from "@/client/kit/basics/icon-tile";
import { cn } from "@/client/kit/cn";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import type { IconName } from "@/client/kit/icons/registry";
import { ChatFileOverflowMenu } from "./chat-file-overflow-menu";
import { ChatPicture } from "./chat-picture";
import { FileCaption } from "./file-caption";
import type { FilePicture } from "./file-picture";

interface ChatFileCardProps {
  /** Stands on the side of who wrote the message. */
  readonly isUser: boolean;
  readonly label: string;
  readonly sublabel: string;
  /** The icon for files whose type has none. */
  readonly icon: IconName;
  readonly image?: FilePicture | undefined;
  readonly onNavigate: (() => void) | undefined;
  /** Says what a click does, in place of `sublabel` under the pointer. */
  readonly hoverSublabel: string;
  readonly contentType?: string | null | undefined;
  readonly filename: string | undefined;
  readonly canvasAttachmentId: string | undefined;
  readonly fileId: string | undefined;
  readonly canDelete: boolean;
}

/** One file with its name and what can be done with it. A picture is shown above them. */
export function ChatFileCard({
  isUser,
  label,
  sublabel,
  icon,
  image,
  onNavigate,
  hoverSublabel,
  contentType,
  ...menu
}: ChatFileCardProps) {
  const { filename } = menu;
  const hasKind = Boolean(contentType || filename);
  return (
    <div
      className={cn(
        "group/file flex max-w-full min-w-0 flex-col overflow-hidden rounded-lg border border-border bg-card transition-colors",
        image ? "w-80" : "w-72",
        onNavigate && "hover:border-border-strong",
        isUser ? "self-end" : "self-start",
      )}
    >
      {image && <ChatPicture picture={image} label={label} sublabel={sublabel} />}
      <div className={cn("flex min-w-0 items-center gap-1 py-1.5 pr-2", image ? "pl-3" : "pl-1.5")}>
        <FileCaption
          label={label}
          sublabel={sublabel}
          actionText={hoverSublabel}
          onNavigate={onNavigate}
          showsActionOnHover={!image}
          mark={
            !image && (
              <IconTile icon={hasKind ? undefined : icon}>
                <FileTypeIcon contentType={contentType} filename={filename} />
              </IconTile>
            )
          }
        />
        <ChatFileOverflowMenu label={label} {...menu} />
      </div>
    </div>
  );
}
