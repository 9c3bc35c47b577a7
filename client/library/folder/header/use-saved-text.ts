import { type FocusEvent, type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

type Field = HTMLInputElement | HTMLTextAreaElement;

interface SavedTextOptions {
  readonly stored: string;
  /** Resolves once the stored text is the new one. */
  readonly save: (text: string) => Promise<unknown>;
  readonly canEdit: boolean;
  readonly savesOnEnter?: boolean;
}

/**
 * The text of a field that is saved when somebody leaves it. What they typed is theirs until it is saved: no answer of
 * the service takes its place, not even that to an earlier save.
 */
export function useSavedText({ stored, save, canEdit, savesOnEnter = false }: SavedTextOptions) {
  const [draft, setDraft] = useState<string>();
  /** What the service shall have in the end. It stands there for as long as saving goes on. */
  const wanted = useRef<string>(undefined);

  const saveDraft = async (field?: Field) => {
    if (draft === undefined || !canEdit) return;
    const isSaving = wanted.current !== undefined;
    wanted.current = draft.trim();
    if (isSaving) return;
    try {
      let saved = stored;
      while (wanted.current !== saved) {
        const next: string = wanted.current;
        await save(next);
        saved = next;
      }
      setDraft((current) => (current?.trim() === saved ? undefined : current));
      // Whoever went on typing keeps the field.
      if (field?.value.trim() === saved) field.blur();
    } catch (error) {
      showErrorToast(error);
    } finally {
      wanted.current = undefined;
    }
  };

  // Who goes back by the keyboard, or closes the window, hasn't left the field before.
  const saveAtTheEnd = useEffectEvent(() => void saveDraft());
  useEffect(() => {
    const leave = () => saveAtTheEnd();
    window.addEventListener("pagehide", leave);
    return () => {
      window.removeEventListener("pagehide", leave);
      leave();
    };
  }, []);

  return {
    value: draft ?? stored,
    readOnly: !canEdit,
    onChange: ({ currentTarget }: { readonly currentTarget: Field }) => setDraft(currentTarget.value),
    onBlur: ({ currentTarget }: FocusEvent<Field>) => void saveDraft(currentTarget),
    onKeyDown: (event: KeyboardEvent<Field>) => {
      if (event.nativeEvent.isComposing) return;
      const isSaveShortcut = event.key.toLowerCase() === "s" && (event.metaKey || event.ctrlKey);
      if (isSaveShortcut) event.preventDefault();
      if (isSaveShortcut || (savesOnEnter && event.key === "Enter")) void saveDraft(event.currentTarget);
      if (event.key === "Escape") setDraft(undefined);
    },
  };
}
