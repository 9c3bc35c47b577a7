/*
 * Shows a note and a Cancel button above the field while the draft has an edit, and nothing
 * otherwise. The kind of edit picks the note.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { useDraft } from "./chat-draft";
import { useComposerParts } from "./composer-parts";

/**
 * Keyed by the kinds an edit can have, so a new kind without a note fails type checking.
 */
const NOTES = {
  sent: "Editing replaces everything after this message",
  queued: "Editing a queued message",
  gone: "Too late to edit. This will be a new message",
} as const;

/** Says that an earlier message is being written anew. */
export function EditBanner() {
  const { draft, inputRef } = useComposerParts();
  const kind = useDraft(draft, ({ edited }) => edited?.kind);
  if (!kind) return null;
  const cancel = () => {
    // Finishing the edit takes the banner away together with the focused button, so the focus is
    // moved to the field.
    draft.finishEdit();
    inputRef.current?.focus();
  };
  return (
    <div className="flex h-8 items-center gap-2 border-border border-b pr-2 pl-3 text-secondary-foreground text-xs">
      <Icon name="IconPencil" size={12} className="shrink-0" />
      <span aria-live="polite" className="min-w-0 flex-1 truncate">
        {NOTES[kind]}
      </span>
      <Button
        variant="ghost"
        size="xs"
        analyticsId="cancel-message-edit"
        analyticsCategory="canvas-chat"
        onClick={cancel}
      >
        Cancel
      </Button>
    </div>
  );
}
