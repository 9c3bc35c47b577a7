import { type KeyboardEvent, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { HighlightOnChange } from "@/client/kit/panels/highlight-on-change";
import { MAX_NAME_LENGTH } from "@/shared/name-length";

/** A blank or Enter so soon after a letter belongs to a sentence. */
const WRITING_MS = 2000;

interface InlineEditableTitleProps {
  readonly title: string;
  /** Shown while there is no title. */
  readonly defaultTitle: string;
  readonly canEdit: boolean;
  /** Tells of its failure itself; what was typed then stands there for another try. */
  readonly onSave: (title: string) => Promise<unknown>;
  readonly onEditingChange?: (isEditing: boolean) => void;
  /** Takes the focus after Enter, so that people write on there. False if it can't. */
  readonly onWriteOn?: () => boolean;
  readonly analyticsId?: string;
  readonly analyticsCategory?: string;
}

/** A title that is changed where it stands. */
export function InlineEditableTitle({
  title,
  defaultTitle,
  canEdit,
  onSave,
  onEditingChange,
  onWriteOn,
  analyticsId = "inline-edit-title",
  analyticsCategory = "topbar",
}: InlineEditableTitleProps) {
  const [draft, setDraft] = useState<string | null>(null);
  /** Shows until the saved title comes back. */
  const [saving, setSaving] = useState<string | null>(null);
  const button = useRef<HTMLElement>(null);
  const returnsFocus = useRef(false);
  const takesFocus = useRef(true);
  const typedAt = useRef(-WRITING_MS);
  const shown = (saving ?? title) || defaultTitle;

  const edit = (text: string | null) => {
    if ((text === null) !== (draft === null)) onEditingChange?.(text !== null);
    setDraft(text);
  };
  const save = async () => {
    if (draft === null) return;
    const next = draft.trim();
    edit(null);
    if (next === "" || next === title) return;
    setSaving(next);
    try {
      await onSave(next);
    } catch {
      // Told where it was saved. Whoever writes elsewhere by now goes on there, and a newer title is dearer.
      takesFocus.current = document.activeElement === button.current;
      setDraft((newer) => newer ?? next);
      onEditingChange?.(true);
    }
    setSaving((newest) => (newest === next ? null : newest));
  };
  const endByKey = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing || (event.key !== "Enter" && event.key !== "Escape")) return;
    event.preventDefault();
    event.stopPropagation();
    // Losing the focus saves.
    if (event.key === "Enter" && onWriteOn?.()) return;
    returnsFocus.current = true;
    if (event.key === "Enter") void save();
    else edit(null);
  };

  /** Who writes on after Enter would begin the next name with the first blank. */
  const ignoreSentence = (event: KeyboardEvent) => {
    const isWriting = event.timeStamp - typedAt.current < WRITING_MS;
    const isPress = event.key === " " || event.key === "Enter";
    if (isPress && isWriting) event.preventDefault();
    if (event.key.length === 1 && (!isPress || isWriting)) typedAt.current = event.timeStamp;
  };

  if (draft !== null) {
    return (
      <Input
        autoFocus={takesFocus.current}
        aria-label="Title"
        size="fitContent"
        value={draft}
        maxLength={MAX_NAME_LENGTH}
        placeholder={defaultTitle}
        analyticsId={analyticsId}
        analyticsCategory={analyticsCategory}
        className="h-6 min-w-50 max-w-full flex-1 px-1 font-medium text-sm"
        onFocus={(event) => event.currentTarget.select()}
        onChange={(event) => setDraft(event.target.value)}
        onKeyDown={endByKey}
        onBlur={() => void save()}
      />
    );
  }
  if (!canEdit) {
    return (
      <HighlightOnChange property={title}>
        <span className="posthog-sensitive min-w-0 truncate rounded-sm px-1">{shown}</span>
      </HighlightOnChange>
    );
  }
  return (
    <HighlightOnChange property={title}>
      <Button
        ref={(element) => {
          button.current = element;
          if (returnsFocus.current) element?.focus();
          returnsFocus.current = false;
        }}
        variant="ghost"
        size="fitContent"
        title="Rename"
        analyticsId={analyticsId}
        analyticsCategory={analyticsCategory}
        className="posthog-sensitive min-w-0 shrink justify-start rounded-sm px-1 py-0.5 text-sm active:translate-none active:scale-none"
        onKeyDown={ignoreSentence}
        onClick={() => {
          takesFocus.current = true;
          edit(title);
        }}
      >
        <span className="truncate">{shown}</span>
      </Button>
    </HighlightOnChange>
  );
}
