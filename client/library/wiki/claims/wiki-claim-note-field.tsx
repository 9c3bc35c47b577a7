import { type KeyboardEvent, type ReactNode, useEffectEvent, useLayoutEffect, useRef } from "react";
import { Textarea } from "@/client/kit/forms/textarea";

/** A pause in the writing. */
const REST_MS = 500;

interface WikiClaimNoteFieldProps {
  readonly initialNote: string;
  readonly placeholder?: string;
  /** Hears of a changed note, without blanks around it, once somebody pauses or leaves it. */
  readonly onSave: (note: string) => void;
  /** Hears that the field goes away while somebody writes in it. */
  readonly onInterrupt?: (() => void) | undefined;
  readonly readOnly?: boolean;
  /** What stands beside the note. */
  readonly trailing?: ReactNode;
}

/** What somebody has to say about a claim. Draws a `textarea`; for those who may only read, the words. */
export function WikiClaimNoteField({
  initialNote,
  placeholder = "Add a note…",
  onSave,
  onInterrupt,
  readOnly = false,
  trailing,
}: WikiClaimNoteFieldProps) {
  if (readOnly && !initialNote && !trailing) return null;
  return (
    <div className="flex min-w-0 items-start gap-2">
      {readOnly ? (
        <p
          data-wiki-claim-note=""
          className="wrap-anywhere min-w-0 flex-1 whitespace-pre-line py-1 text-secondary-foreground text-xs italic"
        >
          {initialNote}
        </p>
      ) : (
        <NoteInput
          initialNote={initialNote}
          placeholder={placeholder}
          onSave={onSave}
          onInterrupt={onInterrupt}
        />
      )}
      {trailing}
    </div>
  );
}

type NoteInputProps = Pick<WikiClaimNoteFieldProps, "initialNote" | "placeholder" | "onSave" | "onInterrupt">;

function NoteInput({ initialNote, placeholder, onSave, onInterrupt }: NoteInputProps) {
  const field = useRef<HTMLTextAreaElement>(null);
  const savedNote = useRef(initialNote.trim());
  /** What Escape brings back. */
  const noteBefore = useRef(savedNote.current);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);

  const saveChange = (text: string) => {
    clearTimeout(rest.current);
    const note = text.trim();
    if (note === savedNote.current) return false;
    savedNote.current = note;
    onSave(note);
    return true;
  };
  const showNote = (input: HTMLTextAreaElement) => {
    input.value = initialNote;
    savedNote.current = initialNote.trim();
    noteBefore.current = savedNote.current;
  };

  const showOthersNote = useEffectEvent((input: HTMLTextAreaElement) => {
    // Blanks at the end of what was saved belong to the sentence that goes on.
    if (input === document.activeElement && input.value.trim() === initialNote.trim()) return;
    // Words that are being written stay. Where there are none yet, the next ones go on from the others' note.
    if (input !== document.activeElement || input.value.trim() === savedNote.current) showNote(input);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the note is read by the event.
  useLayoutEffect(() => {
    if (field.current) showOthersNote(field.current);
  }, [initialNote]);

  const saveNow = useEffectEvent((input: HTMLTextAreaElement) => void saveChange(input.value));
  const end = useEffectEvent((input: HTMLTextAreaElement) => {
    if (input === document.activeElement) onInterrupt?.();
    saveChange(input.value);
  });
  useLayoutEffect(() => {
    const input = field.current;
    if (!input) return undefined;
    const leave = () => saveNow(input);
    window.addEventListener("pagehide", leave);
    return () => {
      window.removeEventListener("pagehide", leave);
      end(input);
    };
  }, []);

  const handleKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    const input = event.currentTarget;
    if (event.nativeEvent.isComposing) return;
    if (event.key === "Enter" && !event.shiftKey) {
      event.preventDefault();
      input.blur();
    } else if (event.key === "Escape" && input.value.trim() !== noteBefore.current) {
      // Takes back what was written, and nothing else: what is around the field stays open.
      event.stopPropagation();
      input.value = noteBefore.current;
      saveChange(input.value);
    }
  };

  return (
    <Textarea
      ref={field}
      rows={1}
      variant="unstyled"
      size="fitContent"
      data-wiki-claim-note=""
      aria-label="Note on this claim"
      placeholder={placeholder}
      defaultValue={initialNote}
      onFocus={() => {
        noteBefore.current = savedNote.current;
      }}
      onChange={({ currentTarget }) => {
        clearTimeout(rest.current);
        rest.current = setTimeout(() => saveChange(currentTarget.value), REST_MS);
      }}
      onKeyDown={handleKeyDown}
      onBlur={({ currentTarget }) => saveChange(currentTarget.value) || showNote(currentTarget)}
      className="-ml-1.5 min-w-0 flex-1 px-1.5 py-1 text-xs hover:bg-accent focus-visible:border-border-strong focus-visible:bg-elevation-1 md:text-xs"
    />
  );
}
