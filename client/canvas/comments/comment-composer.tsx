import { type FocusEvent, type FormEvent, useEffect, useRef } from "react";
import { placeCaretAtEnd } from "@/client/chat/composer/field/caret";
import { ComposerInput } from "@/client/chat/composer/field/composer-input";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useCommentDraft } from "./comment-drafts";

interface CommentComposerProps {
  readonly draftKey: string;
  /** Says whether the comment was sent. */
  readonly onSend: (text: string) => Promise<boolean>;
  readonly isSending: boolean;
  readonly onSendingChange: (isSending: boolean) => void;
  readonly onDismiss: () => void;
  /** Whoever leaves it without a word didn't want to comment. */
  readonly dismissWhenEmpty: boolean;
  readonly placeholder?: string;
}

/** Where a comment is written. What isn't sent stays for as long as the page is open. */
export function CommentComposer({
  draftKey,
  onSend,
  isSending,
  onSendingChange,
  onDismiss,
  dismissWhenEmpty,
  placeholder = "Reply…",
}: CommentComposerProps) {
  const { text, updateText, clear } = useCommentDraft(draftKey);
  const input = useRef<HTMLDivElement>(null);
  const isOnItsWay = useRef(false);
  const isBlank = text.trim() === "";

  useEffect(() => {
    const field = input.current;
    if (isSending || !field) return;
    field.focus({ preventScroll: true });
    placeCaretAtEnd(field);
  }, [isSending]);

  const send = async () => {
    if (isBlank || isSending || isOnItsWay.current) return;
    isOnItsWay.current = true;
    onSendingChange(true);
    try {
      if (await onSend(text.trim())) clear();
    } catch (error) {
      showErrorToast(error);
    } finally {
      isOnItsWay.current = false;
      onSendingChange(false);
    }
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void send();
  };
  const leave = ({ currentTarget, relatedTarget }: FocusEvent<HTMLFormElement>) => {
    const isOutside = relatedTarget instanceof Node && !currentTarget.contains(relatedTarget);
    if (dismissWhenEmpty && isOutside && isBlank && !isSending) onDismiss();
  };
  return (
    <form
      onSubmit={submit}
      onBlur={leave}
      className="flex min-w-0 flex-1 flex-wrap items-end justify-end gap-1"
    >
      <div className={cn("min-w-0 flex-1 py-0.5", text.includes("\n") && "basis-full")}>
        <ComposerInput
          compact
          value={text}
          onChange={updateText}
          placeholder={placeholder}
          editorRef={input}
          disabled={isSending}
          onSubmit={() => void send()}
          editorClassName="posthog-sensitive text-[13px]"
          placeholderClassName="text-[13px]"
        />
      </div>
      <Tooltip content="Send" side="top">
        <Button
          type="submit"
          size="iconXsRounded"
          aria-label="Send comment"
          disabled={isBlank || isSending}
          analyticsId="send-canvas-comment"
          analyticsCategory="canvas-comments"
        >
          <Icon name="IconArrowUp" size={14} />
        </Button>
      </Tooltip>
    </form>
  );
}
