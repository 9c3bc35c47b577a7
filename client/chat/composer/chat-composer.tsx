/*
 * Lays out the message field with its attachments, menus, model select, dictation and send button,
 * all tied to the one draft that `useComposerParts` gives. The input, the menus and dictation
 * write their text through `draft.setText`, and their ways of sending end in the same `send`,
 * which reads the draft back. Nothing here holds a second copy of the text. The parts are small
 * components that each subscribe to the piece of the draft or chat they draw, so that a key
 * redraws `DraftText` and not the whole box.
 */
import { useEffect, useRef, useState } from "react";
import { ComposerDictation } from "@/client/chat/composer/dictation/composer-dictation";
import { placeCaretAtEnd } from "@/client/chat/composer/field/caret";
import {
  type ComposerAutocomplete,
  ComposerInput,
  type ComposerInputProps,
} from "@/client/chat/composer/field/composer-input";
import { openFilePicker } from "@/client/chat/composer/field/open-file-picker";
import { withSelectedAction } from "@/client/chat/composer/field/selected-actions";
import { useEditingOperations } from "@/client/chat/composer/field/use-editing-operations";
import { ComposerAddButton } from "@/client/chat/composer/menu/composer-add-button";
import { ComposerMenuControls, ComposerMenuHost } from "@/client/chat/composer/menu/composer-menu-host";
import { ChatUsagePopover } from "@/client/chat/panel/usage/chat-usage-popover";
import { useChatState } from "@/client/chat/store/canvas-states";
import { useVoiceMode } from "@/client/chat/voice/voice-mode-context";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useIsTouchDevice } from "@/client/core/ui/use-media-query";
import { LlmModelSelect } from "@/client/things/model/picker/llm-model-select";
import { useChatComposer } from "./chat-composer-context";
import { useDraft } from "./chat-draft";
import { ComposerAttachmentList } from "./composer-attachment-list";
import { COMPOSER_MARK, takeComposerFocus } from "./composer-focus";
import { useComposerParts } from "./composer-parts";
import { ComposerSendControl } from "./composer-send-control";
import { ComposerVoiceMode } from "./composer-voice-mode";
import { EditBanner } from "./edit-banner";
import { MentionSharePromptDialog } from "./mention-share-prompt-dialog";
import { resolveMentionSharePrompt, sendChatMessage } from "./send-chat-message";
import { useModelChoice } from "./use-model-choice";
import { useTellDictating } from "./use-tell-dictating";
import { useTellTyping } from "./use-tell-typing";

const PLACEHOLDER = "Ask Korvel";

/**
 * The field in which messages of the chat in view are written, with its menus. Stands within `ChatComposerProvider`.
 */
export function ChatComposer() {
  const { draft, inputRef } = useComposerParts();
  const { uploadFiles } = useChatComposer();
  const { features } = useFeaturesConfig();
  // The usage popover is anchored to the whole box, while focus returns to the field inside it.
  const box = useRef<HTMLDivElement>(null);
  // Opened from elsewhere through the draft; the popover below writes its closing back to the same
  // flag.
  const isUsageOpen = useDraft(draft, (state) => state.isUsageOpen);

  // Reads text and actions at the moment of sending, not of drawing. That way this component
  // needn't subscribe to the text, and the last key before sending is still included.
  const send = () => {
    const { text, selectedActions } = draft.get();
    void sendChatMessage(draft, text, { selectedActions });
  };
  const operations = useEditingOperations(inputRef);
  // Made once and kept for the life of the composer, because the host, the input's autocomplete
  // and the add button must all work with the same object.
  const [menu] = useState(() => new ComposerMenuControls());
  return (
    <ComposerVoiceMode>
      <ComposerMenuHost
        {...operations}
        controls={menu}
        onChange={draft.setText}
        onSubmit={send}
        onSelectSkillAction={(action) =>
          draft.update({ selectedActions: withSelectedAction(draft.get().selectedActions, action) })
        }
        onSelectAddFiles={() =>
          openFilePicker({ onFiles: uploadFiles, onFilesSelected: () => inputRef.current?.focus() })
        }
        usageEnabled
        includeAudienceMentions={features.canvas_chat_audience_mentions ?? false}
      >
        <div
          {...COMPOSER_MARK}
          ref={box}
          className="flex flex-col rounded-xl border border-border bg-elevation-1 transition-colors focus-within:border-foreground"
        >
          <EditBanner />
          <ComposerAttachmentList />
          <DraftInput onSubmit={send} autocomplete={menu} />
          <div className="flex items-center gap-1 px-2 pb-2">
            <ComposerAddButton analyticsCategory="canvas-chat" onClick={menu.toggleButtonMenu} />
            <ModelSelect />
            <SpokenMessage
              // What is being said belongs to one chat.
              key={draft.chatId}
              onSend={send}
            />
          </div>
        </div>
      </ComposerMenuHost>
      <SharePrompt />
      <ChatUsagePopover
        chatId={draft.chatId}
        open={isUsageOpen}
        onOpenChange={(open) => draft.update({ isUsageOpen: open })}
        anchorRef={box}
        returnFocusRef={inputRef}
      />
    </ComposerVoiceMode>
  );
}

/** Speaks the message, or sends what was written. */
function SpokenMessage({ onSend }: { readonly onSend: () => void }) {
  const { draft, inputRef } = useComposerParts();
  const { canvasId, chatId } = useChatComposer();
  // A chat whose state isn't known yet counts as not shared.
  const isShared = useChatState(canvasId, chatId, (chat) => chat.isShared) ?? false;
  const tellDictating = useTellDictating({ canvasId, chatId, isShared });
  const { realtimeVoiceIsConnecting, realtimeVoiceIsConnected } = useVoiceMode();
  return (
    <ComposerDictation
      editorRef={inputRef}
      onChange={draft.setText}
      onSend={onSend}
      // Korvel would take what is dictated for a part of the talk, and nobody could end that meanwhile.
      disabled={realtimeVoiceIsConnecting || realtimeVoiceIsConnected}
      analyticsCategory="canvas-chat"
      onDictatingChange={tellDictating}
    >
      <ComposerSendControl onSend={onSend} />
    </ComposerDictation>
  );
}

interface DraftInputProps {
  readonly onSubmit: () => void;
  readonly autocomplete: ComposerAutocomplete;
}

function DraftInput({ onSubmit, autocomplete }: DraftInputProps) {
  // Takes the draft without subscribing to its text; the handlers below fetch the current text
  // through `draft.get()` when they need it.
  const { draft } = useComposerParts();
  const { canvasId, chatId, uploadFiles } = useChatComposer();
  const isEditing = useDraft(draft, (state) => state.edited !== null);
  const isShared = useChatState(canvasId, chatId, (chat) => chat.isShared) ?? false;
  const isTouchDevice = useIsTouchDevice();
  const { typed, stopped } = useTellTyping({ canvasId, chatId, isShared });
  return (
    <DraftText
      // Each chat's text has an undo history of its own.
      key={chatId}
      onChange={(value) => {
        // A change that brings the text the draft already has is not typing: it neither writes to
        // the draft nor calls `typed`. This must come before `setText`, after which the two would
        // be equal every time.
        if (value === draft.get().text) return;
        draft.setText(value);
        // Emptying the field counts as stopping. Deleting the last letter of "h" gives "" and
        // calls `stopped`, while going from "h" to "hi" calls `typed`.
        if (value === "") stopped();
        else typed();
      }}
      placeholder={PLACEHOLDER}
      autocomplete={autocomplete}
      onSubmit={() => {
        // `send` starts the sending without waiting for it, so `stopped` follows at once and not
        // after the message has arrived.
        onSubmit();
        stopped();
      }}
      onBlur={stopped}
      onCancelEdit={isEditing ? draft.finishEdit : undefined}
      onFileUpload={uploadFiles}
      onLargeTextPaste={(pasted) => void uploadFiles([textFile(pasted)])}
      isMobile={isTouchDevice}
      editorClassName="posthog-sensitive px-3 pt-2.5 pb-2"
      placeholderClassName="px-3 pt-2.5"
    />
  );
}

/** All that is drawn again with every key. */
function DraftText(props: Omit<ComposerInputProps, "value" | "editorRef">) {
  // The text is subscribed to here, at the lowest place that needs it. Moving this up into
  // `DraftInput` would redraw its handlers and the chat subscriptions with each key.
  const { draft, inputRef } = useComposerParts();
  const text = useDraft(draft, (state) => state.text);
  // Runs when the field appears and again when the draft changes. The key in `DraftInput` mounts a
  // new field for each chat, so this also covers a switch of chats. The field is checked first, so
  // the focus isn't taken while there is nothing to place a caret in.
  useEffect(() => {
    if (inputRef.current && takeComposerFocus(draft.chatId)) placeCaretAtEnd(inputRef.current);
  }, [draft, inputRef]);
  return <ComposerInput {...props} value={text} editorRef={inputRef} />;
}

/**
 * Wraps a large paste as a file, which then takes the same upload road as picked files. Each paste
 * gets the same name, so the name can't serve to tell them apart.
 */
function textFile(text: string): File {
  return new File([text], "Pasted text.txt", { type: "text/plain" });
}

/**
 * Calls `useModelChoice` in a component of its own, so that a change in the choice redraws the
 * select and not the composer around it.
 */
function ModelSelect() {
  return <LlmModelSelect {...useModelChoice()} variant="ghost" size="xs" showManageModelsLink />;
}

/**
 * Shows the question that the draft holds in `sharePrompt`. Both answers go to
 * `resolveMentionSharePrompt` and differ in `confirm` alone.
 */
function SharePrompt() {
  const { draft } = useComposerParts();
  const prompt = useDraft(draft, (state) => state.sharePrompt);
  return (
    <MentionSharePromptDialog
      prompt={prompt}
      onOpenChange={(open) => {
        // Only closing is handled, by emptying the prompt in the draft; what opens the dialog is a
        // prompt put there.
        if (!open) draft.update({ sharePrompt: null });
      }}
      onAddAndSend={() => void resolveMentionSharePrompt(draft, { confirm: true })}
      onSendWithoutAdding={() => void resolveMentionSharePrompt(draft, { confirm: false })}
    />
  );
}
