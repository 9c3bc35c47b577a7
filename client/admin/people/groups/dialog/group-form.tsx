/*
 * Draws the form for a group's name, description and icon, and hands them on to be saved. Typed
 * texts live in a draft keyed by the group and are laid over the group's own values, while the
 * chosen icon is plain component state that is gone once the form unmounts. Submitting passes the
 * trimmed texts, the raw draft and the icon to useSaveGroup, which sends the texts whole for a new
 * group and filtered for an existing one. Saving and Cancel share one ending: drop the draft, then
 * close.
 */
import { type FormEvent, type RefObject, useState } from "react";
import type { Group } from "@/api/types";
import { GROUPS_CATEGORY } from "@/client/admin/people/groups/groups-category";
import { useDraft } from "@/client/core/ui/use-draft";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { Textarea } from "@/client/kit/forms/textarea";
import { DialogDescription, DialogFooter, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { MAX_DESCRIPTION_LENGTH } from "@/shared/text-length";
import { GroupIconButton, NO_ICON } from "./group-icon-button";
import { useSaveGroup } from "./use-save-group";

interface GroupFormProps {
  /** Without one a new group is created. */
  readonly group: Group | undefined;
  readonly nameFieldRef: RefObject<HTMLInputElement | null>;
  readonly onClose: () => void;
}

type GroupTexts = Readonly<Record<"name" | "description", string>>;

/**
 * Kept outside the component so that every render passes the same object as the draft's starting
 * value.
 */
const NOTHING_TYPED: Partial<GroupTexts> = {};

/**
 * What a group is called and looks like, inside a dialog. What is typed stays until it is saved, and nothing else is
 * sent: a colleague may have changed the rest.
 */
export function GroupForm({ group, nameFieldRef, onClose }: GroupFormProps) {
  // Each group has its own draft. All new groups share the key that ends without an id, so an
  // unfinished one is picked up again by the next "New group".
  const typed = useDraft(`draft:group-${group?.id ?? ""}`, NOTHING_TYPED);
  // Defaults step in only for undefined, so an emptied field stays empty: a typed name of "" over
  // a group called "Design" shows "" and not "Design".
  const { name = group?.name ?? "", description = group?.description ?? "" } = typed.value;
  const type = (texts: Partial<GroupTexts>) => typed.change({ ...typed.value, ...texts });
  /** Whoever only closes the dialog goes on with it later. */
  const finish = () => {
    typed.drop();
    onClose();
  };
  /** Undefined leaves the icon as it is. */
  const [chosenIcon, setChosenIcon] = useState(group ? undefined : NO_ICON);
  // The hook calls finish only after the request and the refresh of the groups have succeeded, so
  // a refusal leaves the form open with its draft.
  const { save, isSaving } = useSaveGroup(group, finish);
  const isSynced = group?.source === "scim";
  // A name made of spaces counts as empty. The texts of a synced group can't be edited, so there
  // Save waits for an icon choice; NO_ICON is one too, being an object and not undefined.
  const canSave = name.trim() !== "" && !isSaving && (!isSynced || chosenIcon !== undefined);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (!canSave) return;
    // The draft goes along to show which fields were touched. Typing only " " as the description
    // sends { description: null } for an existing group, without the name.
    save({ name: name.trim(), description: description.trim() || null }, typed.value, chosenIcon);
  };

  return (
    <form onSubmit={submit} className="flex min-w-0 flex-col gap-4">
      <DialogHeader>
        <DialogTitle>{group ? "Edit group" : "New group"}</DialogTitle>
        <DialogDescription>
          {isSynced
            ? "This group is synced from your directory provider. Its name and members are managed there; you can still set an icon."
            : "Groups let you organize members and share canvases and folders with everyone at once."}
        </DialogDescription>
      </DialogHeader>
      <div className="flex min-w-0 flex-col gap-3">
        <div className="flex items-center gap-2">
          <GroupIconButton
            icon={chosenIcon ? chosenIcon.icon : (group?.icon ?? null)}
            iconUrl={chosenIcon ? chosenIcon.iconUrl : (group?.icon_url ?? null)}
            onChange={setChosenIcon}
          />
          <Input
            ref={nameFieldRef}
            placeholder="Group name"
            aria-label="Group name"
            maxLength={MAX_NAME_LENGTH}
            autoComplete="off"
            disabled={isSynced}
            value={name}
            onChange={(event) => type({ name: event.target.value })}
            analyticsId="group-name-input"
            analyticsCategory={GROUPS_CATEGORY}
            className="flex-1"
          />
        </div>
        <Textarea
          placeholder="Description"
          aria-label="Description"
          maxLength={MAX_DESCRIPTION_LENGTH}
          rows={3}
          disabled={isSynced}
          value={description}
          onChange={(event) => type({ description: event.target.value })}
          analyticsId="group-description-input"
          analyticsCategory={GROUPS_CATEGORY}
          className="min-h-19 disabled:min-h-19"
        />
      </div>
      <DialogFooter>
        <Button
          type="button"
          variant="outline"
          size="sm"
          onClick={finish}
          analyticsId="group-cancel-button"
          analyticsCategory={GROUPS_CATEGORY}
        >
          Cancel
        </Button>
        <Button
          type="submit"
          size="sm"
          disabled={!canSave}
          analyticsId={group ? "group-update-button" : "group-create-button"}
          analyticsCategory={GROUPS_CATEGORY}
        >
          {saveLabel(group, isSaving)}
        </Button>
      </DialogFooter>
    </form>
  );
}

function saveLabel(group: Group | undefined, isSaving: boolean): string {
  if (group) return isSaving ? "Saving…" : "Save";
  return isSaving ? "Creating…" : "Create group";
}
