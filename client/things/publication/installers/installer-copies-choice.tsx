/*
 * Lets somebody choose whether installed copies are kept or deleted, under a sentence on who uses
 * them. The choice itself is held by the caller: the current value comes in as a prop and a pick
 * goes out through the change callback. Names are looked up from the installer ids, while the
 * number is taken from the ids themselves, so the sentence can be shown before any name is known.
 */
import { useId } from "react";
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { RadioGroup, RadioOption } from "@/client/kit/forms/radio-group";

/** What becomes of installed copies when their listing goes. */
export type InstallerCopies = "keep" | "delete";

interface InstallerCopiesChoiceProps {
  readonly installerUserIds: readonly string[];
  readonly value: InstallerCopies;
  readonly onValueChange: (value: InstallerCopies) => void;
  readonly disabled: boolean;
  readonly keepLabel: string;
  readonly keepDescription: string;
}

/**
 * Built once for the module; three names come out as "Ana, Ben, and Mila".
 */
const names = new Intl.ListFormat("en");

export function InstallerCopiesChoice({
  installerUserIds,
  value,
  onValueChange,
  disabled,
  keepLabel,
  keepDescription,
}: InstallerCopiesChoiceProps) {
  const textId = useId();
  const { usersById } = useUsersByIds(installerUserIds);
  // An id without a loaded user yields an empty array, which flatMap drops, so only found users
  // reach userDisplayName.
  const installers = installerUserIds.flatMap((id) => usersById.get(id) ?? []).map(userDisplayName);
  // Counts ids rather than found users, so the number is right even while names are missing. The
  // ids must come in without duplicates.
  const count = installerUserIds.length;
  return (
    <div className="flex flex-col gap-3">
      <p id={textId}>
        Currently {count} {count === 1 ? "person is" : "people are"} using it
        {installers.length > 0 && `: ${names.format(installers)}`}.
      </p>
      <RadioGroup aria-labelledby={textId} value={value} onValueChange={onValueChange} disabled={disabled}>
        <RadioOption value="keep" label={keepLabel} description={keepDescription} />
        <RadioOption
          value="delete"
          label="Delete their copies"
          description="Everyone using it is notified that it was removed from Marketplace."
        />
      </RadioGroup>
    </div>
  );
}
