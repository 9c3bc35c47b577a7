import type { Ref } from "react";
import type { DraftKey } from "@/client/core/storage/drafts";
import { useDraft } from "@/client/core/ui/use-draft";
import { AnnotationCommentComposer } from "../annotations/annotation-comment-composer";

interface TextLineAnnotationComposerProps {
  readonly draftKey: DraftKey;
  readonly formRef: Ref<HTMLFormElement>;
  /** Which lines the comment is on. */
  readonly label: string;
  readonly initialBody: string;
  /** Gets what was written without the spaces around it, never nothing. */
  readonly onSubmit: (body: string) => void;
  readonly onCancel: () => void;
}

/** The box for a comment on lines of a text. Stands below them. */
export function TextLineAnnotationComposer({
  draftKey,
  formRef,
  label,
  initialBody,
  onSubmit,
  onCancel,
}: TextLineAnnotationComposerProps) {
  const { value: body, change, drop } = useDraft(draftKey, initialBody);
  return (
    <AnnotationCommentComposer
      dataTextLineAnnotationCard
      formRef={formRef}
      label={label}
      body={body}
      placeholder="describe a change or ask a question"
      textareaAnalyticsId="text-line-annotation-body"
      submitAnalyticsId="submit-text-line-annotation"
      dictateAnalyticsId="dictate-text-line-annotation"
      finishDictationAnalyticsId="finish-text-line-annotation-dictation"
      onBodyChange={change}
      onSubmit={(text) => {
        const trimmed = text.trim();
        if (!trimmed) return;
        drop();
        onSubmit(trimmed);
      }}
      onCancel={onCancel}
    />
  );
}
