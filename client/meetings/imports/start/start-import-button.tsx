import { Button } from "@/client/kit/buttons/button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { IMPORTS_CATEGORY } from "@/client/meetings/imports/import-card";

interface StartImportButtonProps {
  readonly canStart: boolean;
  readonly isStarting: boolean;
  readonly analyticsId: string;
}

/** Sends the form around it. */
export function StartImportButton({ canStart, isStarting, analyticsId }: StartImportButtonProps) {
  return (
    <Button
      type="submit"
      size="sm"
      disabled={!canStart || isStarting}
      // A failed start leaves the keyboard's focus here, for another try.
      focusableWhenDisabled
      analyticsId={analyticsId}
      analyticsCategory={IMPORTS_CATEGORY}
    >
      {isStarting && <Spinner size="xs" aria-label={undefined} className="text-current" />}
      Start import
    </Button>
  );
}
