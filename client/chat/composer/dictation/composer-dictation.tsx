import { type ReactNode, type RefObject, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { placeCaretAtEnd } from "@/client/chat/composer/field/caret";
import { insertComposerText, serializeComposerContent } from "@/client/chat/composer/field/composer-content";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { focusAfterWait, isFocusFree } from "@/client/core/ui/focus-after-wait";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { DictationControls } from "./dictation-controls";

interface ComposerDictationProps {
  readonly editorRef: RefObject<HTMLDivElement | null>;
  readonly onChange: (value: string) => void;
  /** Sends all that stands in the composer by then. */
  readonly onSend: (value: string) => unknown;
  readonly canSend?: boolean;
  readonly disabled?: boolean;
  readonly analyticsCategory: string;
  /** Told when recording begins, and when the strip has gone. */
  readonly onDictatingChange?: (isDictating: boolean) => void;
  /** The controls that stand beside the button while nobody dictates. */
  readonly children: ReactNode;
}

/** Lets people speak a message into a composer, where it goes on as if it had been typed. */
export function ComposerDictation({
  editorRef,
  onChange,
  onSend,
  canSend = true,
  disabled = false,
  analyticsCategory,
  onDictatingChange,
  children,
}: ComposerDictationProps) {
  const [isDictating, setIsDictating] = useState(false);
  const strip = useRef<HTMLDivElement>(null);
  const start = () => setIsDictating(!disabled);
  const binding = getShortcutBinding("dictate", start);
  useKeyboardShortcuts(isDictating ? undefined : binding);

  const insert = (transcript: string) => {
    const editor = editorRef.current;
    if (!editor) return;
    const written = serializeComposerContent(editor);
    const spoken = /\S$/.test(written) ? ` ${transcript}` : transcript;
    if (!isFocusFree(editor, strip.current)) {
      // What is sent next is read from the element.
      flushSync(() => onChange(written + spoken));
      return;
    }
    placeCaretAtEnd(editor);
    insertComposerText(editor, spoken);
    onChange(serializeComposerContent(editor));
  };
  if (!isDictating) {
    return (
      <>
        <IconButton
          label="Dictate"
          side="top"
          keyboardBinding={binding}
          size="iconXs"
          disabled={disabled}
          className="ml-auto"
          analyticsId="dictate"
          analyticsCategory={analyticsCategory}
          onClick={() => {
            start();
            // The button goes, and what is typed meanwhile must land somewhere.
            editorRef.current?.focus();
          }}
        >
          <Icon name="IconMicrophone" size={14} />
        </IconButton>
        {children}
      </>
    );
  }
  return (
    <DictationControls
      ref={strip}
      analyticsCategory={analyticsCategory}
      canSend={canSend}
      onRecordingStart={() => onDictatingChange?.(true)}
      onDismiss={() => {
        onDictatingChange?.(false);
        setIsDictating(false);
        focusAfterWait(editorRef.current, strip.current);
      }}
      onTranscript={insert}
      onSendTranscript={() => editorRef.current && onSend(serializeComposerContent(editorRef.current))}
    />
  );
}
