/*
 * Draws one line of a transcript, as text or as an editor, and passes what the user does to the
 * callbacks of its parent. The row itself keeps whether it is being edited, pointed at or focused;
 * the text, the selection and the busy state come from above. Whether the line is stored decides
 * most of what it offers: one that is not stored can be neither edited, deleted nor selected.
 * Saving and cancelling both end in closeEditor, which hands the focus back to the row.
 */
import { type KeyboardEvent, type MouseEvent, useEffect, useRef, useState } from "react";
import type { TranscriptItem } from "@/api/types";
import { focusAfterWait } from "@/client/core/ui/focus-after-wait";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { CHECKBOX_CLASSES, CheckMark } from "@/client/kit/forms/checkbox";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import {
  isInterimTranscriptId,
  isPersistedTranscriptId,
} from "@/client/meetings/transcript/transcript-items";
import type { TranscriptSearchMatch } from "./find-in-transcript";
import { TranscriptText } from "./transcript-text-view";
import { TranscriptTime } from "./transcript-time";
import { useScrollToRow } from "./use-scroll-to-row";

/**
 * The row gives its own transcript or id back through these, so one set of callbacks serves all
 * rows.
 */
export interface TranscriptRowActions {
  /** Resolves to whether the service has it. */
  readonly onSaveEdit: (transcript: TranscriptItem, text: string) => Promise<boolean>;
  readonly onDeleteTranscript: (transcript: TranscriptItem) => Promise<void>;
  /**
   * Shift is passed along because a range depends on the order of the lines, which the row does
   * not know.
   */
  readonly onToggleSelection: (toggle: { readonly transcriptId: string; readonly shiftKey: boolean }) => void;
}

interface EditableTranscriptSegmentProps extends TranscriptRowActions {
  readonly transcript: TranscriptItem;
  readonly isFocused: boolean;
  readonly shouldScrollIntoView: boolean;
  /** False for those who may only read. */
  readonly canEdit: boolean;
  readonly isSelectMode: boolean;
  readonly isSelected: boolean;
  /** While the service changes the transcript nothing else is asked of it. */
  readonly isMutatingTranscriptItems: boolean;
  readonly searchTerm: string;
  readonly currentMatch: TranscriptSearchMatch | undefined;
}

/** Something that was said, with what can be done to it while the pointer or the focus is there. Draws an `li`. */
export function EditableTranscriptSegment({
  transcript,
  isFocused,
  shouldScrollIntoView,
  canEdit,
  isSelectMode,
  isSelected,
  isMutatingTranscriptItems: isBusy,
  searchTerm,
  currentMatch,
  onSaveEdit,
  onDeleteTranscript,
  onToggleSelection,
}: EditableTranscriptSegmentProps) {
  const row = useScrollToRow<HTMLLIElement>(shouldScrollIntoView, scrollSmoothly);
  const [isEditing, setIsEditing] = useState(false);
  // A thousand buttons that nobody sees would hold up the page.
  const [isPointedAt, setIsPointedAt] = useState(false);
  // Set for focus that the browser would show, as from the keyboard, so a plain mouse click does
  // not bring the buttons up by this way. On blur it stays true while the focus moves within the
  // row; otherwise the buttons would vanish on the way to them.
  const [hasFocus, setHasFocus] = useState(false);
  const isStored = isPersistedTranscriptId(transcript.id);
  // Also makes the row a tab stop, so the keyboard skips lines that offer nothing to edit.
  const isEditable = canEdit && isStored && !isSelectMode;
  // While the service is busy, clicks are not taken, so the selection cannot change under a
  // deletion that is running.
  const isClickable = isSelectMode && isStored && !isBusy;

  // Sits on the row and also gets the clicks of the box, which bubble up to it. A handler on the
  // box as well would toggle twice and leave the line as it was.
  const toggle = ({ shiftKey }: MouseEvent) => onToggleSelection({ transcriptId: transcript.id, shiftKey });
  // What had the focus goes away, and the keyboard should go on from here.
  const focusRow = () => requestAnimationFrame(() => focusAfterWait(row.current));
  const closeEditor = () => {
    setIsEditing(false);
    focusRow();
  };
  const save = async (text: string) => {
    // Unchanged text closes the editor without a request. Changed text closes it only once
    // onSaveEdit resolves to true; after false the editor stays open with what was typed.
    if (text === transcript.text || (await onSaveEdit(transcript, text))) closeEditor();
  };

  // Select mode or lost edit rights hide an open editor although isEditing stays true. When the
  // row is editable again the editor comes back, starting from the stored text, as its draft went
  // with it.
  const isEditorOpen = isEditing && isEditable;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keys select by the box in the row.
    <li
      ref={row}
      // What can be done to a line is there once the line has the focus.
      tabIndex={isEditable ? 0 : undefined}
      data-focused={isFocused || undefined}
      onPointerEnter={() => setIsPointedAt(true)}
      onPointerLeave={() => setIsPointedAt(false)}
      onFocus={({ target }) => setHasFocus(target.matches(":focus-visible"))}
      onBlur={({ currentTarget, relatedTarget }) => setHasFocus(currentTarget.contains(relatedTarget))}
      onClick={isClickable ? toggle : undefined}
      className={cn(
        "transcript-row relative rounded-md outline-none hover:bg-accent focus-visible:ring-2 focus-visible:ring-primary focus-visible:ring-inset",
        isEditorOpen ? "flex items-center gap-1 bg-accent py-1 pr-3 pl-1" : SEGMENT_CLASSES,
        isInterimTranscriptId(transcript.id) && "opacity-60",
        isSelectMode && "flex gap-2",
        isClickable && "cursor-pointer select-none",
      )}
    >
      {isSelectMode && <SelectionBox isStored={isStored} isSelected={isSelected} isBusy={isBusy} />}
      {isEditorOpen ? (
        <SegmentEditor text={transcript.text ?? ""} isBusy={isBusy} onSave={save} onCancel={closeEditor} />
      ) : (
        <p>
          <TranscriptText transcript={transcript} searchTerm={searchTerm} currentMatch={currentMatch} />
        </p>
      )}
      {(isPointedAt || hasFocus || isEditorOpen) && (
        <div
          className={cn(
            "flex h-6 items-center gap-1",
            !isEditorOpen && "absolute top-1.5 right-3 bg-accent pl-2",
          )}
        >
          {isEditable && !isEditorOpen && (
            <>
              <IconButton
                label="Edit transcript segment"
                size="iconXs"
                className={ACTION_CLASSES}
                analyticsId="edit-transcript-item"
                disabled={isBusy}
                onClick={() => setIsEditing(true)}
              >
                <Icon name="IconPencil" />
              </IconButton>
              <IconButton
                label="Delete transcript segment"
                size="iconXs"
                className={ACTION_CLASSES}
                analyticsId="delete-transcript-item"
                disabled={isBusy}
                onClick={() => void onDeleteTranscript(transcript).then(focusRow)}
              >
                <Icon name="IconTrashCan" />
              </IconButton>
            </>
          )}
          <TranscriptTime
            at={transcript.start_time}
            className="ml-1 shrink-0 select-none text-muted-foreground text-xs tabular-nums"
          />
        </div>
      )}
    </li>
  );
}

/**
 * Leaves room at the right for what comes under the pointer, so that the text never moves. Where there is little, it
 * stands on the text.
 */
export const SEGMENT_CLASSES = "wrap-anywhere py-2 pr-3 pl-3 @md:pr-37";
const ACTION_CLASSES = "text-icon-stroke hover:bg-accent-strong";

/**
 * The editor holds the draft, and the row decides what saving and cancelling mean.
 */
interface SegmentEditorProps {
  readonly text: string;
  readonly isBusy: boolean;
  readonly onSave: (text: string) => Promise<void>;
  readonly onCancel: () => void;
}

function SegmentEditor({ text, isBusy, onSave, onCancel }: SegmentEditorProps) {
  // The prop is read once, when the editor opens. A later change of the line does not overwrite
  // what is being typed.
  const [editingText, setEditingText] = useState(text);
  const field = useRef<HTMLInputElement>(null);
  // A field that was disabled while its text was saved has lost the focus.
  useEffect(() => {
    // Runs on opening too, which puts the keyboard into the field straight away, and again each
    // time isBusy turns false.
    if (!isBusy) focusAfterWait(field.current, field.current?.closest("li"));
  }, [isBusy]);

  const handleKeyDown = (event: KeyboardEvent) => {
    // During composition, as in Japanese input, Enter accepts a suggestion and must not save half
    // a word. Other keys go to the field untouched. For Enter and Escape preventDefault also tells
    // handlers further out that the key has been used.
    if (event.nativeEvent.isComposing || (event.key !== "Enter" && event.key !== "Escape")) return;
    event.preventDefault();
    if (event.key === "Enter") void onSave(editingText);
    else onCancel();
  };
  return (
    <>
      <Input
        ref={field}
        size="fitContent"
        aria-label="Transcript segment"
        analyticsId={null}
        value={editingText}
        disabled={isBusy}
        onChange={({ target }) => setEditingText(target.value)}
        onKeyDown={handleKeyDown}
        className="h-7 min-w-0 flex-1 px-1.75 text-base"
      />
      <IconButton
        label="Save transcript edit"
        size="iconCompact"
        className={ACTION_CLASSES}
        analyticsId="save-transcript-item-edit"
        disabled={isBusy}
        onClick={() => void onSave(editingText)}
      >
        <Icon name="IconCheckmark2" />
      </IconButton>
      <IconButton
        label="Cancel transcript edit"
        size="iconCompact"
        className={ACTION_CLASSES}
        analyticsId="cancel-transcript-item-edit"
        disabled={isBusy}
        onClick={onCancel}
      >
        <Icon name="IconCrossLarge" />
      </IconButton>
    </>
  );
}

interface SelectionBoxProps {
  readonly isStored: boolean;
  readonly isSelected: boolean;
  readonly isBusy: boolean;
}

/** Costs a long list less than the kit's own box. Its clicks are the row's. */
function SelectionBox({ isStored, isSelected, isBusy }: SelectionBoxProps) {
  // A line that is not stored gets a reason and data-disabled. A busy service merely disables the
  // button, so a short wait does not mark the line as one that cannot be selected.
  return (
    <DisabledReason reason={isStored ? undefined : "This segment isn't saved yet"} className="mt-0.75 h-3.5">
      {/* biome-ignore lint/a11y/useSemanticElements: a native box can't hold the kit's mark. */}
      <button
        type="button"
        role="checkbox"
        aria-checked={isSelected}
        aria-label={
          isStored ? "Select transcript segment for bulk delete" : "Transcript segment cannot be selected"
        }
        data-checked={isSelected || undefined}
        data-disabled={!isStored || undefined}
        disabled={!isStored || isBusy}
        className={cn(CHECKBOX_CLASSES, isStored && "mt-0.75", "transition-none")}
      >
        {isSelected && <CheckMark />}
      </button>
    </DisabledReason>
  );
}
