/*
 * Places a comment composer at the position given by the draft, with the selected passage as its
 * label, cut to two lines. The text being typed is kept here, while submitting and cancelling are
 * left to the parent.
 */
import { useState } from "react";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { AnnotationCommentComposer } from "@/client/previews/annotations/annotation-comment-composer";
import type { SelectionDraft } from "./selection-draft";

interface SelectionCommentBoxProps {
  /**
   * Its `editorTop` and `left` count from the nearest positioned ancestor, since the box is laid
   * out absolutely.
   */
  readonly draft: SelectionDraft;
  readonly onCancel: () => void;
  readonly onSubmit: (body: string) => void;
}

/** Takes a comment on the passage above it. */
export function SelectionCommentBox({ draft, onCancel, onSubmit }: SelectionCommentBoxProps) {
  // Lasts as long as the box is mounted; one that is mounted anew starts empty.
  const [body, setBody] = useState("");
  // There may be no canvas, in which case the composer gets no key terms.
  const { canvas } = useCurrentCanvas();
  return (
    <AnnotationCommentComposer
      style={{ top: draft.editorTop, left: draft.left }}
      className="absolute w-96 max-w-[min(100%,calc(100vw-2rem))]"
      body={body}
      label={<span className="line-clamp-2">{draft.selectedText}</span>}
      placeholder="Add a comment..."
      keyterms={canvas?.key_terms}
      textareaAnalyticsId="chat-message-annotation-body"
      submitAnalyticsId="submit-chat-message-annotation"
      dictateAnalyticsId="dictate-chat-message-annotation"
      finishDictationAnalyticsId="finish-chat-message-annotation-dictation"
      analyticsCategory="canvas-chat"
      onBodyChange={setBody}
      onSubmit={onSubmit}
      onCancel={onCancel}
    />
  );
}
