import { type ReactNode, useId } from "react";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { fileActionLabel } from "./file-texts";

interface FileCaptionProps {
  readonly label: string;
  readonly sublabel: string;
  /** Says what a click does. */
  readonly actionText: string;
  readonly onNavigate: (() => void) | undefined;
  /** Says so in the second line while the pointer is over the `group/file` around it. */
  readonly showsActionOnHover?: boolean;
  /** An icon or picture before the texts. */
  readonly mark?: ReactNode;
}

const CAPTION_CLASSES = "flex min-w-0 flex-1 items-center gap-2.5 text-start";

/** A file's name over a line about it: a `button` where it can be opened, else a `div`. */
export function FileCaption({
  label,
  sublabel,
  actionText,
  onNavigate,
  showsActionOnHover = false,
  mark,
}: FileCaptionProps) {
  const sublabelId = useId();
  const shownAction = showsActionOnHover && onNavigate && actionText;
  const content = (
    <>
      {mark}
      <span className="posthog-sensitive flex min-w-0 flex-1 flex-col text-sm">
        <TruncatedText className="font-medium leading-5">{label}</TruncatedText>
        {(sublabel || shownAction) && (
          <span className="grid min-w-0 text-muted-foreground text-xs leading-4 *:col-start-1 *:row-start-1">
            <span id={sublabelId} className={cn("truncate", shownAction && "group-hover/file:invisible")}>
              {sublabel}
            </span>
            {shownAction && (
              <span className="invisible truncate group-hover/file:visible">{shownAction}</span>
            )}
          </span>
        )}
      </span>
    </>
  );
  if (!onNavigate) return <div className={CAPTION_CLASSES}>{content}</div>;
  return (
    <Button
      variant="base"
      size="fitContent"
      aria-label={fileActionLabel(label, actionText)}
      aria-describedby={sublabel ? sublabelId : undefined}
      className={cn(CAPTION_CLASSES, "shrink justify-start")}
      onClick={onNavigate}
    >
      {content}
    </Button>
  );
}
