/*
 * Shows the question that a `MentionSharePrompt` describes and passes the answer on through
 * callbacks; it sends and shares nothing itself. `answerKey` handles the keyboard for the dialog
 * as a whole, while `Question` draws the text, the recipients and the buttons. Both follow the
 * same two rules: sharing needs `canShare`, and a message to the whole organization can't be sent
 * without adding.
 */
import { type KeyboardEvent, useRef } from "react";
import { isMacPlatform } from "@/client/core/device/device";
import { groupMentionOption, userMentionOption } from "@/client/core/mentions/mention-options";
import { getMentionSharePrompt } from "@/client/core/mentions/mention-share-prompt";
import { Button } from "@/client/kit/buttons/button";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { MentionRecipients } from "@/client/kit/people/mention-recipients";
import type { MentionSharePrompt } from "./share-prompt";

interface MentionSharePromptDialogProps {
  /** The dialog is open for as long as there is a question. */
  readonly prompt: MentionSharePrompt | null;
  /**
   * Also called with false by the cancel button of an organization question. The owner must then
   * set `prompt` to null, as nothing else closes the dialog.
   */
  readonly onOpenChange: (open: boolean) => void;
  readonly onAddAndSend: () => void;
  readonly onSendWithoutAdding: () => void;
}

/** Asks whether to share the canvas with those whom a message mentions. */
export function MentionSharePromptDialog({
  prompt,
  onOpenChange,
  ...answers
}: MentionSharePromptDialogProps) {
  // Hides the global `window` within this component. It serves as both ref and `initialFocus`, so
  // that focus starts on the content itself, which `tabIndex={-1}` makes focusable.
  const window = useRef<HTMLDivElement>(null);
  return (
    <Dialog open={prompt !== null} onOpenChange={onOpenChange}>
      {prompt && (
        // A button in focus would take Enter for itself.
        <DialogContent
          ref={window}
          tabIndex={-1}
          initialFocus={window}
          showCloseButton={false}
          onKeyDown={(event) => answerKey(event, prompt, answers)}
          className="max-w-[28rem] outline-none"
        >
          <Question prompt={prompt} onCancel={() => onOpenChange(false)} {...answers} />
        </DialogContent>
      )}
    </Dialog>
  );
}

type Answers = Pick<MentionSharePromptDialogProps, "onAddAndSend" | "onSendWithoutAdding">;

/**
 * Enter sends without adding; with Ctrl or ⌘ it shares and sends. A press that the question
 * doesn't allow, such as plain Enter for an organization or Ctrl+Enter without `canShare`, is
 * still swallowed but answers nothing.
 */
function answerKey(
  event: KeyboardEvent,
  { kind, canShare }: MentionSharePrompt,
  { onAddAndSend, onSendWithoutAdding }: Answers,
): void {
  const { key, shiftKey, altKey, nativeEvent, target } = event;
  // An Enter pressed while an input method is composing belongs to that method, and one already
  // handled elsewhere must not answer a second time.
  if (key !== "Enter" || shiftKey || altKey || event.defaultPrevented || nativeEvent.isComposing) return;
  // A button in focus turns Enter into its own click. Answering here as well could give two
  // answers, or send when the writer meant to cancel.
  if (target instanceof Element && target.closest("button")) return;
  event.preventDefault();
  // Either modifier works on every platform, though the button's hint names just one.
  const hasModifier = event.metaKey || event.ctrlKey;
  if (hasModifier && canShare) onAddAndSend();
  else if (!hasModifier && kind !== "organization") onSendWithoutAdding();
}

interface QuestionProps extends Answers {
  readonly prompt: MentionSharePrompt;
  readonly onCancel: () => void;
}

function Question({ prompt, onCancel, onAddAndSend, onSendWithoutAdding }: QuestionProps) {
  const { kind, canShare } = prompt;
  const isOrganization = kind === "organization";
  const recipients = recipientsOf(prompt);
  // Only a question about users in a chat that isn't shared gets the private wording. Groups and
  // organizations get the shared one, whatever the chat.
  const { title, description, confirmLabel, cancelLabel } = getMentionSharePrompt(
    { kind: isOrganization ? "organization" : "recipients", recipients, canShare },
    kind === "users" && !prompt.chatIsShared ? "private-chat" : "shared-chat",
  );
  // The first button depends on the kind: for an organization it closes the dialog and sends
  // nothing, otherwise it sends without adding and carries the Enter hint.
  return (
    <>
      <DialogHeader className="pr-0">
        <DialogTitle>{title}</DialogTitle>
        <DialogDescription>{description}</DialogDescription>
      </DialogHeader>
      {recipients.length > 0 && <MentionRecipients recipients={recipients} />}
      <DialogFooter>
        {isOrganization ? (
          <Button
            variant="outline"
            size="sm"
            analyticsId="cancel-organization-share-mention"
            analyticsCategory="canvas-chat"
            onClick={onCancel}
          >
            {cancelLabel}
          </Button>
        ) : (
          <Button
            variant="outline"
            size="sm"
            analyticsId={`send-mentioned-${kind}-without-adding`}
            analyticsCategory="canvas-chat"
            onClick={onSendWithoutAdding}
          >
            {cancelLabel} <KeyHint>↵</KeyHint>
          </Button>
        )}
        <Button
          size="sm"
          disabled={!canShare}
          analyticsId="add-mentioned-users-and-send"
          analyticsCategory="canvas-chat"
          onClick={onAddAndSend}
        >
          {confirmLabel} {canShare && <KeyHint>{isMacPlatform() ? "⌘↵" : "Ctrl↵"}</KeyHint>}
        </Button>
      </DialogFooter>
    </>
  );
}

/**
 * Hidden from assistive technology, so that a button's accessible name is its label without the
 * key symbols.
 */
function KeyHint({ children }: { readonly children: string }) {
  return (
    <span aria-hidden className="font-normal text-xs opacity-70">
      {children}
    </span>
  );
}

/**
 * Groups come before people: group Ops and user Ana give Ops, then Ana. An organization gives an
 * empty list, for which `Question` draws no recipients.
 */
function recipientsOf(prompt: MentionSharePrompt) {
  if (prompt.kind === "organization") return [];
  const groups = prompt.kind === "groups" ? prompt.groupsWithoutAccess : [];
  return [...groups.map(groupMentionOption), ...prompt.usersWithoutAccess.map(userMentionOption)];
}
