import type { ComposerAction } from "./composer-action";

interface ComposerContent {
  readonly text: string;
  readonly attachmentCount: number;
  readonly selectedActions: readonly ComposerAction[];
  /** Whether a text of nothing but blanks counts as empty. */
  readonly trimText?: boolean;
}

/** Whether a message holds anything that can be sent. */
export function hasSendableContent({
  text,
  attachmentCount,
  selectedActions,
  trimText = false,
}: ComposerContent): boolean {
  const hasText = (trimText ? text.trim() : text) !== "";
  return hasText || attachmentCount > 0 || selectedActions.length > 0;
}
