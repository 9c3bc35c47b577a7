/*
 * Shows, inside a dialog that deletes something, that the Marketplace listing goes as well. The
 * body is one of four: a failed check, a running check, a sentence for a listing nobody installed,
 * or the choice about installed copies. It keeps no state; the chosen value and the results of the
 * check are passed in.
 */
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { type InstallerCopies, InstallerCopiesChoice } from "./installer-copies-choice";

interface ListingNoticeProps {
  readonly installerUserIds: readonly string[];
  readonly isChecking: boolean;
  readonly hasFailed: boolean;
  readonly copies: InstallerCopies;
  readonly onCopiesChange: (copies: InstallerCopies) => void;
  readonly disabled: boolean;
}

/** Says before a deletion that a listing goes too, and what that means for those who installed it. */
export function ListingNotice({
  installerUserIds,
  isChecking,
  hasFailed,
  copies,
  onCopiesChange,
  disabled,
}: ListingNoticeProps) {
  // The order of these cases matters. While the check runs or after it failed, the list of
  // installers can be empty simply because nothing was loaded, so both must be ruled out before an
  // empty list may be read as "nobody".
  const content = () => {
    if (hasFailed) return "Couldn't check who is using it. Close this dialog and try again.";
    if (isChecking) return "Checking who is using it…";
    if (installerUserIds.length === 0) return "Nobody can install it from Marketplace anymore.";
    // Reached only with at least one installer, so the choice never has to speak of zero people.
    return (
      <InstallerCopiesChoice
        installerUserIds={installerUserIds}
        value={copies}
        onValueChange={onCopiesChange}
        disabled={disabled}
        keepLabel="Let them keep their copies"
        keepDescription="Their copies keep running but stop receiving updates."
      />
    );
  };
  return (
    <Alert variant="note">
      <Icon name="IconCloudOff" />
      <AlertTitle className="line-clamp-none">This also removes the Marketplace listing</AlertTitle>
      <AlertDescription>{content()}</AlertDescription>
    </Alert>
  );
}
