/*
 * Draws a comment form whose text belongs to the parent: typing reports through onBodyChange, and
 * the new body comes back as a prop. The dictation status decides what the form offers. Idle gives
 * a microphone while the body is blank and a submit button once it isn't; recording gives the
 * recording row; transcribing gives a status line. Typed text is sent through submit, while speech
 * either lands in the box for editing or is sent straight away.
 */
import { type CSSProperties, type KeyboardEvent, type ReactNode, type Ref, useEffect, useRef } from "react";
import { focusAfterWait } from "@/client/core/ui/focus-after-wait";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Textarea } from "@/client/kit/forms/textarea";
import { Icon } from "@/client/kit/icons/icon";
import { useDictation } from "@/client/things/dictation/use-dictation";
import { RecordingRow } from "./recording-row";

/**
 * The browser holds typing and pasting to this through maxLength, counted in UTF-16 units, so many
 * emoji take two or more.
 */
const MAX_COMMENT_CHARACTERS = 2000;

interface AnnotationCommentComposerProps {
  readonly formRef?: Ref<HTMLFormElement>;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly body: string;
  /** Says above the text what it is about. */
  readonly label?: ReactNode;
  /**
   * Also the textarea's accessible name, by which tests and screen readers find it.
   */
  readonly placeholder: string;
  /** Words that are likely to be spoken. */
  readonly keyterms?: readonly string[] | undefined;
  readonly textareaAnalyticsId: string;
  readonly submitAnalyticsId: string;
  readonly submitLabel?: string;
  readonly dictateAnalyticsId: string;
  readonly finishDictationAnalyticsId: string;
  readonly analyticsCategory?: string;
  readonly textareaClassName?: string;
  /**
   * While true, submitting and starting a dictation are blocked, but Escape still cancels.
   */
  readonly isSubmitting?: boolean;
  /** Lets the lines of a text tell presses in the box from presses on them. */
  readonly dataTextLineAnnotationCard?: boolean;
  readonly onBodyChange: (body: string) => void;
  /**
   * Gets the text untrimmed. The result isn't waited for, so progress has to come back through
   * isSubmitting.
   */
  readonly onSubmit: (body: string) => unknown;
  readonly onCancel: () => void;
}

/** A small box for a comment on what was just marked, written or spoken. Draws a `form`, which takes the focus. */
export function AnnotationCommentComposer({
  formRef,
  className,
  style,
  body,
  label,
  placeholder,
  keyterms,
  textareaAnalyticsId,
  submitAnalyticsId,
  submitLabel = "Add comment",
  dictateAnalyticsId,
  finishDictationAnalyticsId,
  analyticsCategory = "canvas-attachment-panel",
  textareaClassName,
  isSubmitting = false,
  dataTextLineAnnotationCard = false,
  onBodyChange,
  onSubmit,
  onCancel,
}: AnnotationCommentComposerProps) {
  const field = useRef<HTMLTextAreaElement>(null);
  const dictation = useDictation({ keyterms });
  const { status } = dictation;
  // Spaces and line breaks alone count as blank: "  " still shows the microphone and can't be
  // submitted.
  const isBlank = body.trim() === "";

  // Runs once per mount. A parent that reuses the composer for another comment needs a new key to
  // have the focus set again.
  useEffect(() => {
    field.current?.focus();
  }, []);

  // Typed text leaves through here, whether by Enter or by the button. The checks are repeated
  // because Enter in the textarea arrives even when no submit button is drawn.
  const submit = () => {
    if (!isBlank && !isSubmitting && status === "idle") void onSubmit(body);
  };
  // Puts the transcript in place of the whole body. That costs no words, since a dictation is
  // offered only while the body is blank and the textarea is read-only until the status is idle
  // again. An empty transcript leaves the body alone, and the focus goes back to the field either
  // way.
  const finishDictation = async () => {
    const transcript = await dictation.stopAndTranscribe();
    if (transcript) onBodyChange(transcript);
    focusAfterWait(field.current, field.current?.form);
  };
  // Sends the transcript without passing it through the body. submit would not do here: it reads
  // the body of the render it was made in, which is still blank, and refuses any status but idle.
  // A transcript of mere spaces sends nothing, and the box stays open.
  const submitDictation = async () => {
    const transcript = await dictation.stopAndTranscribe();
    if (transcript?.trim()) void onSubmit(transcript);
  };
  const handleKey = (event: KeyboardEvent) => {
    // While an input method is composing, Enter and Escape belong to it: they accept or drop a
    // candidate and must not send or close the comment.
    if (event.nativeEvent.isComposing) return;
    if (event.key === "Escape") {
      event.preventDefault();
      // It closes nothing else around the box.
      event.stopPropagation();
      // A transcription that has begun is not cancelled. The key is still swallowed above, so
      // nothing around the box closes instead.
      if (status === "transcribing") return;
      dictation.cancelDictation();
      onCancel();
    } else if (event.key === "Enter" && !event.shiftKey && event.target === field.current) {
      event.preventDefault();
      submit();
    }
  };

  // Drawn either inside the recording row or alone beside the text. While recording it is a plain
  // button with its own click handler, because a "submit" type would go through the form to
  // submit, which does nothing until the status is idle.
  const submitButton = (
    <IconButton
      label={submitLabel}
      side="top"
      variant="primary"
      size="iconXsRounded"
      type={status === "recording" ? "button" : "submit"}
      disabled={isSubmitting}
      analyticsId={submitAnalyticsId}
      analyticsCategory={analyticsCategory}
      onClick={status === "recording" ? () => void submitDictation() : undefined}
    >
      <Icon
        name={isSubmitting ? "IconLoader" : "IconArrowUp"}
        size={14}
        className={cn(isSubmitting && "animate-spin motion-reduce:animate-none")}
      />
    </IconButton>
  );
  return (
    <form
      ref={formRef}
      data-comment-box=""
      data-text-line-annotation-card={dataTextLineAnnotationCard || undefined}
      style={style}
      className={cn("flex flex-col gap-1.5 rounded-lg bg-popover p-2 shadow-popover", className)}
      onSubmit={(event) => {
        // Without this the browser would send the form itself and load a page.
        event.preventDefault();
        submit();
      }}
      onKeyDown={handleKey}
      // What lies under the box doesn't hear of it.
      onPointerDown={(event) => event.stopPropagation()}
    >
      {label && <div className="posthog-sensitive px-1 text-muted-foreground text-xs">{label}</div>}
      <div className="flex flex-wrap items-end justify-end gap-1.5">
        <Textarea
          ref={field}
          variant="unstyled"
          rows={1}
          value={body}
          maxLength={MAX_COMMENT_CHARACTERS}
          readOnly={status !== "idle"}
          placeholder={placeholder}
          aria-label={placeholder}
          analyticsId={textareaAnalyticsId}
          analyticsCategory={analyticsCategory}
          className={cn("posthog-sensitive max-h-24 min-w-28 flex-1 px-1 py-0.5 text-sm", textareaClassName)}
          onChange={(event) => onBodyChange(event.target.value)}
        />
        {status === "recording" && (
          <RecordingRow
            waveform={dictation.waveform}
            elapsedSeconds={dictation.recordingElapsedSeconds}
            analyticsId={finishDictationAnalyticsId}
            analyticsCategory={analyticsCategory}
            onFinish={() => void finishDictation()}
          >
            {submitButton}
          </RecordingRow>
        )}
        {status === "transcribing" && (
          <span role="status" className="flex h-6 items-center gap-1.5 text-muted-foreground text-xs">
            <Icon name="IconLoader" size={14} className="animate-spin motion-reduce:animate-none" />
            Transcribing...
          </span>
        )}
        {status === "idle" && !isBlank && submitButton}
        {status === "idle" && isBlank && (
          <IconButton
            label="Dictate"
            side="top"
            size="iconXs"
            disabled={isSubmitting}
            analyticsId={dictateAnalyticsId}
            analyticsCategory={analyticsCategory}
            onClick={() => {
              // Not awaited, so the focus moves within the same click, before the recording has to
              // be ready.
              void dictation.toggleDictation();
              // The button goes, and Escape must still reach the box.
              field.current?.focus();
            }}
          >
            <Icon name="IconMicrophone" size={14} />
          </IconButton>
        )}
      </div>
    </form>
  );
}
