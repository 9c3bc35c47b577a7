import type { KeyboardEvent, RefObject } from "react";
import { cn } from "@/client/kit/cn";
import { copyAsText } from "./copy-as-text";
import { useChipClicks } from "./use-chip-clicks";
import { usePaste } from "./use-paste";
import { useValueSync } from "./use-value-sync";

/** The menu of mentions and commands. It never has the focus: the input tells it what happens. */
export interface ComposerAutocomplete {
  /** Looks anew at what stands before the caret. */
  readonly updateMatch: () => void;
  /** Says whether the menu took the key. */
  readonly handleKeyDown: (event: KeyboardEvent) => boolean;
  /** The ids of the open menu's list and of its highlighted entry, for people who hear them. */
  readonly listId?: string | undefined;
  readonly optionId?: string | undefined;
}

export interface ComposerInputProps {
  readonly value: string;
  readonly onChange: (value: string) => void;
  /** Also the input's name for people who hear it. */
  readonly placeholder: string;
  readonly compact?: boolean;
  readonly disabled?: boolean;
  readonly editorRef: RefObject<HTMLDivElement | null>;
  readonly autocomplete?: ComposerAutocomplete | undefined;
  readonly onSubmit?: (submission: { readonly withModifier: boolean }) => void;
  readonly onFocus?: () => void;
  readonly onBlur?: () => void;
  readonly onCancelEdit?: (() => void) | undefined;
  readonly onFileUpload?: (files: readonly File[]) => void;
  readonly onLargeTextPaste?: (text: string) => void;
  /** Without a keyboard of its own a device has no other key for a new line than Enter. */
  readonly isMobile?: boolean;
  readonly editorClassName?: string;
  readonly placeholderClassName?: string;
}

/** The field in which a message is written, with mentions and links as chips inside the text. */
export function ComposerInput({
  value,
  onChange,
  placeholder,
  compact = false,
  disabled = false,
  editorRef,
  autocomplete,
  onSubmit,
  onFocus,
  onBlur,
  onCancelEdit,
  onFileUpload,
  onLargeTextPaste,
  isMobile = false,
  editorClassName,
  placeholderClassName,
}: ComposerInputProps) {
  const report = useValueSync({ value, onChange, editorRef, autocomplete });
  const handlePaste = usePaste({ editorRef, report, onFileUpload, onLargeTextPaste });
  const handleChipClick = useChipClicks();

  const handleKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing || autocomplete?.handleKeyDown(event)) return;
    if (event.key === "Enter" && !event.shiftKey && !isMobile) {
      event.preventDefault();
      onSubmit?.({ withModifier: event.metaKey || event.ctrlKey });
    } else if (event.key === "Enter") {
      event.preventDefault();
      document.execCommand("insertLineBreak");
    } else if (event.key === "Escape" && onCancelEdit) {
      // Only the next one leaves the field: what was being written before goes on.
      event.preventDefault();
      onCancelEdit();
    }
  };

  const textClasses = compact ? "text-sm leading-5" : "text-sm leading-6";
  return (
    <div className="relative min-w-0">
      {value === "" && (
        <div
          aria-hidden
          className={cn(
            "pointer-events-none absolute inset-x-0 top-0 select-none truncate text-placeholder",
            textClasses,
            placeholderClassName,
          )}
        >
          {placeholder}
        </div>
      )}
      {/* biome-ignore lint/a11y/useSemanticElements: a text area can hold no chips. */}
      <div
        ref={editorRef}
        role="textbox"
        tabIndex={disabled ? -1 : 0}
        aria-label={placeholder}
        aria-multiline="true"
        aria-disabled={disabled || undefined}
        aria-controls={autocomplete?.listId}
        aria-activedescendant={autocomplete?.optionId}
        data-placeholder={placeholder}
        contentEditable={disabled ? false : "plaintext-only"}
        className={cn(
          "max-h-[200px] overflow-y-auto whitespace-pre-wrap break-words outline-none [unicode-bidi:plaintext]",
          // Browsers give an empty field its line only while it can be written in, so not behind a dialog.
          "text-start empty:before:inline-block",
          textClasses,
          disabled && "cursor-not-allowed opacity-50",
          editorClassName,
        )}
        onInput={report}
        onKeyDown={handleKeyDown}
        onKeyUp={autocomplete?.updateMatch}
        onClick={(event) => {
          autocomplete?.updateMatch();
          handleChipClick(event);
        }}
        onAuxClick={handleChipClick}
        onPaste={handlePaste}
        onCopy={copyAsText}
        onCut={copyAsText}
        onFocus={onFocus}
        onBlur={onBlur}
      />
    </div>
  );
}
