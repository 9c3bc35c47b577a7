/*
 * Wraps a list of lines and lets people write, edit and delete comments on them. Marking lines
 * opens a draft; submitting it adds an attachment or updates the edited one, and the attachments
 * come back as cards below the lines where they end. The rows inside learn all this through the
 * context, so the list itself needs no props for it. At most one draft is open at a time, and only
 * while annotating is on.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import type { FileAnnotationAttachment } from "@/client/core/chat/composer-attachment";
import { useOptionalComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { cn } from "@/client/kit/cn";
import { AnnotateToggle } from "../annotations/annotate-toggle";
import { isTarget, type TextRangeTarget } from "../annotations/annotation-target";
import { useFileAnnotations } from "../annotations/use-file-annotations";
import type { PreviewProps } from "../files/preview-props";
import { PreviewHeaderPortal } from "../header/preview-header-controls";
import { TextLineAnnotationCard } from "./text-line-annotation-card";
import { TextLineAnnotationComposer } from "./text-line-annotation-composer";
import { TextLineAnnotationContext } from "./text-line-annotation-context";
import { GUTTER_CLASSES } from "./text-line-row";
import { formatRange, type LineRange, textRangeTarget } from "./text-lines";
import { isPressOnLine, useLineMarking } from "./use-line-marking";

/** A comment that is being written, on marked lines or anew. */
interface LineDraft {
  readonly target: TextRangeTarget;
  /**
   * Set only when an existing comment is reopened; it decides whether submitting updates or adds.
   */
  readonly edited?: FileAnnotationAttachment;
}

interface TextLineAnnotationsProps extends PreviewProps {
  /** As it is stored: comments name its lines. */
  readonly content: string;
  /** The list of lines. */
  readonly children: ReactNode;
}

/** Lets people comment on lines of the text inside, when there is a message that takes the comments along. */
export function TextLineAnnotations({ content, children, ...file }: TextLineAnnotationsProps) {
  const { isEnabled, attachments, add, updateBody } = useFileAnnotations(file);
  const remove = useOptionalComposerAttachments((composer) => composer.deleteAttachment);
  const [wantsToAnnotate, setWantsToAnnotate] = useState(false);
  // The wish outlasts a time in which comments are disabled, so annotating resumes once they are
  // enabled again.
  const isAnnotating = wantsToAnnotate && isEnabled;
  const [draft, setDraft] = useState<LineDraft>();
  // Set while rendering, so React starts over before the children are drawn with a stale draft. It
  // settles at once, because the condition is false when the draft is gone.
  if (draft && !isAnnotating) setDraft(undefined);

  const openDraft = (range: LineRange) => setDraft({ target: textRangeTarget(content, range) });
  const closeDraft = () => setDraft(undefined);
  const { marked, handlers } = useLineMarking(isAnnotating, openDraft);
  const commentBox = useClosedFromOutside(draft !== undefined, closeDraft);

  // An edit changes only the body; the comment stays on the lines it was made for.
  const submit = (body: string) => {
    if (draft?.edited) updateBody(draft.edited, body);
    else if (draft) add({ body, target: draft.target });
    closeDraft();
  };
  const byEndLine = annotationsByEndLine(attachments);
  const renderAfterLine = (line: number) => {
    const isDraftHere = draft?.target.end_line === line;
    const ending = byEndLine.get(line);
    // Null matters here: CodeLineBlock keeps a distant block as one cheap text only while none of
    // its lines has annotations, and an empty row would count as one.
    if (!isDraftHere && !ending) return null;
    return (
      <InlineRow>
        {isDraftHere && (
          <TextLineAnnotationComposer
            key={draft.edited?.localId ?? draft.target.start_line}
            draftKey={`draft:lines-${draft.edited?.localId ?? `${file.fileId}-${draft.target.start_line}-${line}`}`}
            formRef={commentBox}
            label={formatRange(rangeOf(draft.target))}
            initialBody={draft.edited?.body ?? ""}
            onSubmit={submit}
            onCancel={closeDraft}
          />
        )}
        {ending?.map(({ attachment, target }) => {
          // The composer above stands in for the card of the comment that is being edited.
          if (attachment.localId === draft?.edited?.localId) return null;
          return (
            <TextLineAnnotationCard
              key={attachment.localId}
              label={formatRange(rangeOf(target))}
              body={attachment.body}
              onEdit={() => {
                // Cards are also there while annotating is off. Without this, the check during
                // rendering would drop the new draft at once.
                setWantsToAnnotate(true);
                setDraft({ target, edited: attachment });
              }}
              onDelete={() => remove?.(attachment)}
            />
          );
        })}
      </InlineRow>
    );
  };

  // Lines being marked right now go before those of the open draft, so the highlight follows the
  // pointer.
  const highlighted = marked ?? (draft && rangeOf(draft.target));
  return (
    <TextLineAnnotationContext
      value={{
        annotationsEnabled: isEnabled,
        isAnnotating,
        refersToLines: isAnnotating || byEndLine.size > 0,
        isLineHighlighted: (line) =>
          highlighted !== undefined && highlighted.startLine <= line && line <= highlighted.endLine,
        openSingleLineDraft: (line) => openDraft({ startLine: line, endLine: line }),
        renderInlineAnnotationsAfterLine: renderAfterLine,
      }}
    >
      {isEnabled && (
        <PreviewHeaderPortal>
          <AnnotateToggle isAnnotating={isAnnotating} onToggle={() => setWantsToAnnotate(!isAnnotating)} />
        </PreviewHeaderPortal>
      )}
      <div {...handlers} className={cn("size-full min-h-0", isAnnotating && "text-line-annotation-mode")}>
        {children}
      </div>
    </TextLineAnnotationContext>
  );
}

interface LineAnnotation {
  readonly attachment: FileAnnotationAttachment;
  readonly target: TextRangeTarget;
}

/** Those of one line stay in the order in which they were added. */
function annotationsByEndLine(
  attachments: readonly FileAnnotationAttachment[],
): ReadonlyMap<number, readonly LineAnnotation[]> {
  const byEndLine = new Map<number, LineAnnotation[]>();
  for (const attachment of attachments) {
    const { target } = attachment;
    // Attachments that point at something other than a range of lines have no place in this list.
    if (!isTarget(target, "text_range")) continue;
    const { end_line: line } = target;
    byEndLine.set(line, [...(byEndLine.get(line) ?? []), { attachment, target }]);
  }
  return byEndLine;
}

function rangeOf({ start_line, end_line }: TextRangeTarget): LineRange {
  return { startLine: start_line, endLine: end_line };
}

/** What stands between two lines stays in sight when the text scrolls sideways. */
function InlineRow({ children }: { readonly children: ReactNode }) {
  // The list can be as wide as its longest line, so the width is measured against the scrolling
  // container (cqw), less the gutter, and ends at 26rem.
  return (
    <div className="flex">
      <span className={GUTTER_CLASSES} />
      <div className="sticky left-(--gutter-width) flex w-[min(26rem,100cqw-var(--gutter-width)-1.5rem)] flex-col gap-1.5 py-1.5 pl-[1ch] font-sans">
        {children}
      </div>
    </div>
  );
}

/**
 * Gives the ref of a comment box that a press or Escape outside it closes. A press on a line doesn't: the box goes when
 * that line is marked, since before that the lines would move away under the pointer.
 */
function useClosedFromOutside(isOpen: boolean, onClose: () => void) {
  const box = useRef<HTMLFormElement>(null);
  // Lets the listeners call the latest onClose although the effect runs again only when the box
  // opens or closes.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isOpen) return undefined;
    const listening = new AbortController();
    // While the ref is empty, every event counts as outside.
    const isOutside = ({ target }: Event) => !(target instanceof Node && box.current?.contains(target));
    // Capturing on the document means these run before handlers further down can stop the event.
    const options = { capture: true, signal: listening.signal };
    document.addEventListener(
      "pointerdown",
      (event) => {
        if (isOutside(event) && !isPressOnLine(event)) close();
      },
      options,
    );
    document.addEventListener(
      "keydown",
      (event) => {
        // An Escape inside the box is left to the box, and one that was already handled is left
        // alone.
        if (event.key !== "Escape" || event.defaultPrevented || !isOutside(event)) return;
        // The dialog around the preview stays open.
        event.preventDefault();
        event.stopPropagation();
        close();
      },
      options,
    );
    // One abort removes both listeners.
    return () => listening.abort();
  }, [isOpen]);
  return box;
}
