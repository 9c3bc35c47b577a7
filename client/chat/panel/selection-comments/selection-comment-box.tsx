/*
 * Places the comment composer under a selected passage and keeps what is typed in a draft that
 * belongs to that passage. The place comes from the selection draft, in pixels from the message's
 * corner. Submitting drops the typed draft and hands the text to the parent, which decides what
 * becomes of it.
 */
import { useEffect, useRef } from "react";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { useDraft } from "@/client/core/ui/use-draft";
import { AnnotationCommentComposer } from "@/client/previews/annotations/annotation-comment-composer";
import type { SelectionDraft } from "./selection-draft";

interface SelectionCommentBoxProps {
  readonly messageId: string;
  readonly draft: SelectionDraft;
  readonly onCancel: () => void;
  readonly onSubmit: (body: string) => void;
}

/** Takes a comment on the passage above it. */
export function SelectionCommentBox({ messageId, draft, onCancel, onSubmit }: SelectionCommentBoxProps) {
  // Message "m1" with a passage from character 7 gives "draft:passage-m1-7". The end isn't part of
  // the key, so passages that begin at the same character share one draft.
  const { value: body, change, drop } = useDraft(`draft:passage-${messageId}-${draft.textRange.start}`, "");
  const { canvas } = useCurrentCanvas();
  const place = useRef<HTMLDivElement>(null);
  // Under the last lines of a chat it begins out of view, of which the focus brings only the field.
  useEffect(() => {
    // With "nearest" the chat doesn't move when the whole box is in view already.
    place.current?.scrollIntoView({ block: "nearest" });
  }, []);
  return (
    <div
      ref={place}
      style={{ top: draft.editorTop, left: draft.left }}
      className="absolute z-10 w-96 max-w-[min(100%,calc(100vw-2rem))] pb-2"
    >
      <AnnotationCommentComposer
        body={body}
        label={<span className="line-clamp-2">{draft.selectedText}</span>}
        placeholder="Add a comment..."
        keyterms={canvas?.key_terms}
        textareaAnalyticsId="chat-message-annotation-body"
        submitAnalyticsId="submit-chat-message-annotation"
        dictateAnalyticsId="dictate-chat-message-annotation"
        finishDictationAnalyticsId="finish-chat-message-annotation-dictation"
        analyticsCategory="canvas-chat"
        onBodyChange={change}
        onSubmit={(text) => {
          // Only submitting drops the draft. Cancelling calls nothing but onCancel and leaves it
          // as it is.
          drop();
          onSubmit(text);
        }}
        onCancel={onCancel}
      />
    </div>
  );
}
