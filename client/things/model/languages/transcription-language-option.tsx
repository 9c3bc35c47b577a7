/**
 * Shows a language's name, followed by a muted "(Default)" where that applies, and the description
 * beneath it, a line that is left out when there is none.
 */
interface TranscriptionLanguageOptionProps {
  readonly name: string;
  readonly isDefault: boolean;
  readonly description?: string | null | undefined;
}

/** One language in a menu. */
export function TranscriptionLanguageOption({
  name,
  isDefault,
  description,
}: TranscriptionLanguageOptionProps) {
  return (
    <span className="flex min-w-0 flex-col">
      <span>
        {name}
        {isDefault && <span className="text-muted-foreground"> (Default)</span>}
      </span>
      {description && <span className="text-secondary-foreground text-xs">{description}</span>}
    </span>
  );
}
