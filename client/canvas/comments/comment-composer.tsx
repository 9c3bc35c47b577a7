/*
 * Runs a comment field from typing to sending. The text lives in a draft stored under a key; the
 * field, the mention button and the menu write to it through updateText, and sending hands a
 * trimmed copy to the parent. While a comment is being sent the field is disabled and keys pressed
 * in it are collected in a ref. When the parent's isSending drops again, an effect puts the
 * collected text in and, unless the focus is in use elsewhere, returns it to the field.
 */
import {
  type FocusEvent,
  type FormEvent,
  type KeyboardEvent,
  useEffect,
  useEffectEvent,
  useRef,
} from "react";
import { placeCaretAtEnd } from "@/client/chat/composer/field/caret";
import { insertComposerText } from "@/client/chat/composer/field/composer-content";
import { ComposerInput } from "@/client/chat/composer/field/composer-input";
import { useEditingOperations } from "@/client/chat/composer/field/use-editing-operations";
import { ComposerMenuPopover } from "@/client/chat/composer/menu/composer-menu-popover";
import { useComposerMenu } from "@/client/chat/composer/menu/use-composer-menu";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import { typeOn } from "@/client/core/ui/type-ahead";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useCommentDraft } from "./comment-drafts";

interface CommentComposerProps {
  readonly draftKey: string;
  /**
   * Says whether the comment was sent.
   * @param idempotencyKey The same when it is tried again.
   */
  readonly onSend: (text: string, idempotencyKey: string) => Promise<boolean>;
  /**
   * Owned by the parent, which must set it as onSendingChange reports. If it never went back to
   * false, the field would stay locked.
   */
  readonly isSending: boolean;
  readonly onSendingChange: (isSending: boolean) => void;
  readonly onDismiss: () => void;
  /** Whoever leaves it without a word didn't want to comment. */
  readonly dismissWhenEmpty: boolean;
  /** Whether the assistant can be asked to join in. */
  readonly includeAgentMention: boolean;
  readonly placeholder?: string;
}

/** The field in which a comment is written. Unsent words are there again whenever somebody comes back to the thread. */
export function CommentComposer({
  draftKey,
  onSend,
  isSending,
  onSendingChange,
  onDismiss,
  dismissWhenEmpty,
  includeAgentMention,
  placeholder = "Reply…",
}: CommentComposerProps) {
  const { text, updateText, nameAttempt, clear } = useCommentDraft(draftKey);
  const input = useRef<HTMLDivElement>(null);
  // Set at once, whereas isSending changes only with a later render. Without it, two submits in
  // quick succession could both get through.
  const isOnItsWay = useRef(false);
  // Tells the opening of the composer from the end of a send: before the first send the field
  // takes the focus without asking whether it is free.
  const hasSent = useRef(false);
  /** The next comment, begun while this one is on its way. */
  const typedAhead = useRef("");
  // Spaces and line breaks alone count as blank, so they can't be sent and don't keep the composer
  // open.
  const isBlank = text.trim() === "";
  const { features } = useFeaturesConfig();
  const editing = useEditingOperations(input);
  const menu = useComposerMenu({
    ...editing,
    onChange: updateText,
    // The menu sends nothing here. Sending goes through the field's own onSubmit and the form.
    onSubmit: () => undefined,
    onSelectSkillAction: () => undefined,
    mentionsOnly: true,
    includeAgentMention,
    includeAudienceMentions: features.canvas_chat_audience_mentions ?? false,
  });
  // The focus comes first, so that the "@" goes in at a caret within the field. The insertion
  // bypasses the draft, so the editor's text is read back into it before the menu looks for a
  // match.
  const mention = () => {
    if (!input.current) return;
    input.current.focus({ preventScroll: true });
    insertComposerText(input.current, "@");
    updateText(editing.serializeEditor());
    menu.updateMatch();
  };

  // Empties the ref before anything else, so the collected text goes in once. If the focus is
  // taken after a send, the text is added to the draft without touching the focus: "Hi" left by a
  // failed send and " Bob" typed meanwhile become "Hi Bob".
  const goOn = useEffectEvent((field: HTMLElement) => {
    const next = typedAhead.current;
    typedAhead.current = "";
    // Somebody opened it to write. Later they may have gone on elsewhere while it was sent.
    if (hasSent.current && !isFocusFree(field.closest("[role=dialog]"))) {
      if (next) updateText(text + next);
      return;
    }
    // With the caret at the end, the collected text follows whatever is still in the field.
    // Inserting it by command fires an input event as typing does, so the field can report the
    // change.
    field.focus({ preventScroll: true });
    placeCaretAtEnd(field);
    if (next) document.execCommand("insertText", false, next);
  });
  // Runs on mount and whenever isSending changes, but acts while it is false, when the field is
  // enabled and can take the focus.
  useEffect(() => {
    if (!isSending && input.current) goOn(input.current);
  }, [isSending]);
  // Listens on the whole form, so keys pressed on the buttons are told apart by their target.
  // Where typeOn returns undefined, the key keeps its usual effect.
  const typeAhead = (event: KeyboardEvent) => {
    if (!isSending || event.target !== input.current) return;
    const next = typeOn(typedAhead.current, event);
    if (next === undefined) return;
    event.preventDefault();
    typedAhead.current = next;
  };

  // The draft is cleared only when onSend resolves to true. After false or an exception the words
  // stay for another try, and both locks are released in either case.
  const send = async () => {
    if (isBlank || isSending || isOnItsWay.current) return;
    isOnItsWay.current = true;
    hasSent.current = true;
    onSendingChange(true);
    const idempotencyKey = nameAttempt();
    try {
      if (await onSend(text.trim(), idempotencyKey)) clear(idempotencyKey);
    } catch (error) {
      showErrorToast(error);
    } finally {
      isOnItsWay.current = false;
      onSendingChange(false);
    }
  };
  // Without preventDefault the browser would submit the form itself and load a page. The promise
  // can be dropped because send catches what onSend throws.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void send();
  };
  // Blur bubbles in React, so this runs for each control in the form. Moving from the field to the
  // Send button stays inside and dismisses nothing. When the focus goes to no element, as when the
  // window loses it, relatedTarget is null and the composer stays.
  const leave = ({ currentTarget, relatedTarget }: FocusEvent<HTMLFormElement>) => {
    const isOutside = relatedTarget instanceof Node && !currentTarget.contains(relatedTarget);
    if (dismissWhenEmpty && isOutside && isBlank && !isSending) onDismiss();
  };
  // Text with a line break takes the full width and pushes the buttons onto a row below. The
  // mention button cancels mousedown, so that pressing it doesn't take the focus from the field.
  return (
    <ComposerMenuPopover {...menu} actions={menu.filteredActions} onSelect={menu.selectAction}>
      <form
        onSubmit={submit}
        onBlur={leave}
        onKeyDown={typeAhead}
        className="flex min-w-0 flex-1 flex-wrap items-end justify-end gap-1"
      >
        <div className={cn("min-w-0 flex-1 py-0.5", text.includes("\n") && "basis-full")}>
          <ComposerInput
            compact
            value={text}
            onChange={updateText}
            placeholder={placeholder}
            editorRef={input}
            autocomplete={menu}
            disabled={isSending}
            onSubmit={() => void send()}
            editorClassName="posthog-sensitive text-[13px]"
            placeholderClassName="text-[13px]"
          />
        </div>
        <IconButton
          label="Add mention"
          side="top"
          size="iconXs"
          disabled={isSending}
          analyticsId="mention-in-comment"
          analyticsCategory="canvas-comments"
          onMouseDown={(event) => event.preventDefault()}
          onClick={mention}
        >
          <Icon name="IconAtSign" size={14} />
        </IconButton>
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
    </ComposerMenuPopover>
  );
}
