export type SlashCommand = "usage" | "compact";

interface CommandSurroundings {
  readonly attachmentCount: number;
  readonly selectedActionCount: number;
  readonly isEditing: boolean;
}

const COMMAND = /^\/(usage|compact)$/;

/** A command is alone in its message: with anything beside it the text is one for the assistant. */
export function parseSlashCommand(
  text: string,
  { attachmentCount, selectedActionCount, isEditing }: CommandSurroundings,
): SlashCommand | null {
  if (isEditing || attachmentCount > 0 || selectedActionCount > 0) return null;
  return (text.trim().match(COMMAND)?.[1] as SlashCommand | undefined) ?? null;
}
