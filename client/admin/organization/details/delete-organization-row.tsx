/*
 * Offers the deletion of the whole organisation behind a dialog that asks for its name. The row
 * holds whether the dialog is open; the dialog holds the typed text and the request. Button and
 * Enter key both lead to `remove`, which checks the name and that no request is under way. Success
 * emits `sign-out` and leaves the dialog locked, while a failure shows a toast and allows another
 * try.
 */
import { useId, useState } from "react";
import { appEvents } from "@/client/core/api/app-events";
import { useApiMutation } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { organizationSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/organization";
import type { OrgSettings } from "../org-settings-row";

/**
 * A `disabledReason` of `null` means the reader may delete; anything else disables the button and
 * is passed on as the explanation.
 */
export function DeleteOrganizationRow({ org, disabledReason }: OrgSettings) {
  // Also the dialog's `key`, so each change mounts a new dialog, and the state of an earlier
  // request goes along with the typed text.
  const [isAsking, setIsAsking] = useState(false);
  return (
    <SettingsRow setting={entries.deletion}>
      <DisabledReason reason={disabledReason}>
        <Button
          variant="destructive"
          size="sm"
          onClick={() => setIsAsking(true)}
          disabled={disabledReason !== null}
          analyticsId="delete-organization"
          analyticsCategory="settings"
        >
          Delete organization
        </Button>
      </DisabledReason>
      <DeleteOrganizationDialog
        // What was typed is forgotten when it closes.
        key={String(isAsking)}
        name={org.name}
        open={isAsking}
        onOpenChange={setIsAsking}
      />
    </SettingsRow>
  );
}

interface DeleteOrganizationDialogProps {
  readonly name: string;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Nobody deletes everybody's work by a slip: the organisation's name has to be typed. */
function DeleteOrganizationDialog({ name, open, onOpenChange }: DeleteOrganizationDialogProps) {
  const fieldId = useId();
  const [typed, setTyped] = useState("");
  const removal = useApiMutation("delete", "/organization", {
    // The session went with the organisation. Where it leads from here is settled as for any other that has ended.
    onSuccess: () => appEvents.emit("sign-out"),
    // Nothing here closes the dialog or clears the field, so the reader can try again without
    // typing the name anew.
    onError: (error) => showErrorToast(error),
  });
  // Success counts as under way too: the organisation is gone by then, but the dialog may still be
  // up until the sign-out takes effect, and no second request should go out. After a failure both
  // parts are false and the dialog unlocks.
  const isUnderWay = removal.isPending || removal.isSuccess;
  // Blanks at either end don't matter, but case does: for "North Team", " North Team " passes and
  // "north team" doesn't.
  const isConfirmed = typed.trim() === name.trim();
  // Repeats the button's conditions because Enter in the field gets here without the button.
  const remove = () => {
    if (isConfirmed && !isUnderWay) removal.mutate();
  };
  return (
    <ConfirmDialog
      open={open}
      onOpenChange={onOpenChange}
      title={`Delete ${name}?`}
      description="All canvases, chats, automations and files of the organization are deleted, and everybody is signed out. This cannot be undone."
      confirmLabel={isUnderWay ? "Deleting..." : "Delete organization"}
      variant="destructive"
      onConfirm={remove}
      staysOpen
      isConfirmDisabled={!isConfirmed}
      isLocked={isUnderWay}
      analyticsId="confirm-delete-organization"
      analyticsCategory="settings"
    >
      <div className="flex flex-col gap-2">
        <Label htmlFor={fieldId} className="wrap-anywhere">
          Type “{name}” to confirm
        </Label>
        <Input
          id={fieldId}
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
          onKeyDown={(event) => {
            // Enter that merely picks a word in an input method must not set off the deletion.
            if (event.key === "Enter" && !event.nativeEvent.isComposing) remove();
          }}
          disabled={isUnderWay}
          autoComplete="off"
          analyticsId="delete-organization-name"
          analyticsCategory="settings"
        />
      </div>
    </ConfirmDialog>
  );
}
