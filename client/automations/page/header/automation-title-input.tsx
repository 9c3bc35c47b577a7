/*
 * Shows the title as a heading that is itself a text field. The saved-text hook supplies the
 * field's value and handlers and calls the rename when the text is to be saved; read-only turns
 * off both the hook's editing and the field.
 */
import type { Canvas } from "@/api/types";
import { Input } from "@/client/kit/forms/input";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { useSavedText } from "@/client/library/folder/header/use-saved-text";
import { useRenameCanvas } from "@/client/library/item-menu/use-rename-canvas";
import { MAX_NAME_LENGTH } from "@/shared/name-length";

interface AutomationTitleInputProps {
  readonly canvas: Canvas;
  readonly readOnly?: boolean;
  /** Why it can't be changed. */
  readonly readOnlyMessage?: string | undefined;
}

/** An automation's title, which is typed in place. */
export function AutomationTitleInput({
  canvas,
  readOnly = false,
  readOnlyMessage,
}: AutomationTitleInputProps) {
  const save = useRenameCanvas(canvas);
  // A title of null becomes an empty text, so the field shows its placeholder.
  const text = useSavedText({ stored: canvas.title ?? "", save, canEdit: !readOnly, savesOnEnter: true });
  // The hook's props are spread first, so those written after them win. A disabled field keeps
  // full opacity, as the title is still there to be read.
  return (
    <h1 className="flex min-w-0 flex-1">
      <DisabledReason reason={readOnly ? readOnlyMessage : null} className="flex-1">
        <Input
          {...text}
          disabled={readOnly}
          variant="unstyled"
          size="fitContent"
          placeholder="Untitled automation"
          aria-label="Automation title"
          maxLength={MAX_NAME_LENGTH}
          autoComplete="off"
          analyticsId="workflow-title"
          analyticsCategory="workflows"
          className="posthog-sensitive min-w-0 flex-1 text-ellipsis font-semibold text-[1.5rem] leading-8 tracking-tight disabled:opacity-100"
        />
      </DisabledReason>
    </h1>
  );
}
