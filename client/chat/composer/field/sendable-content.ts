import type { ComposerAction } from "./composer-action";

interface ComposerContent {
  readonly text: string;
  readonly attachmentCount: number;
  readonly selectedActions: readonly ComposerAction[];
  /** Whether blanks alone count as nothing. */
  readonly trimText?: boolean;
}

/** Whether there is anything to send. */
export function hasSendableContent({
  text,
  attachmentCount,
  selectedActions,
  trimText = false,
}: ComposerContent): boolean {
  const hasText = (trimText ? text.trim() : text) !== "";
  return hasText || attachmentCount > 0 || selectedActions.length > 0;
}
