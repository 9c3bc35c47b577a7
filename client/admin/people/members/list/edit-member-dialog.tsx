/*
 * Edits the names and the title of a member in a dialog. What was typed is kept apart from what is
 * stored: a field shows the typed text if there is one, else the stored one. Saving hands the
 * trimmed texts to the change hook, and success closes the dialog. Attributes that the directory
 * decides are left out of the form.
 */
import { type FormEvent, useState } from "react";
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { onlyTyped } from "@/client/core/ui/only-typed";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { syncedAttributesOf } from "./synced-attributes";
import { useChangeMember } from "./use-change-member";

const CATEGORY = "org-members";

/**
 * syncedAs is the flag that takes a field away. Both names hang on one flag, so { name: true }
 * leaves the title alone.
 */
const FIELDS = [
  { name: "first_name", label: "First name", syncedAs: "name" },
  { name: "last_name", label: "Last name", syncedAs: "name" },
  { name: "title", label: "Title", syncedAs: "title" },
] as const;

interface EditMemberDialogProps {
  readonly member: User;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Changes what a colleague is called. */
export function EditMemberDialog({ member, open, onOpenChange }: EditMemberDialogProps) {
  // Only a successful save calls onSaved, so after a failure the dialog stays open with the typed
  // text.
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      <DialogContent className="max-w-120">
        <EditMemberForm member={member} onSaved={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  );
}

function EditMemberForm({ member, onSaved }: { readonly member: User; readonly onSaved: () => void }) {
  const synced = syncedAttributesOf(member, useSession().user?.organization);
  // Both the inputs and the texts collected by save come from this list, so a synced attribute is
  // neither shown nor sent.
  const fields = FIELDS.filter(({ syncedAs }) => !synced[syncedAs]);
  // A missing key means that the field wasn't touched, which is not the same as an empty text.
  const [typed, setTyped] = useState<Partial<Record<(typeof FIELDS)[number]["name"], string>>>({});
  // With ?? a cleared field stays clear: for a stored "Designer" and a typed "" this gives "",
  // where || would bring "Designer" back.
  const textOf = (name: keyof typeof typed) => typed[name] ?? member[name] ?? "";
  const { change, isPending } = useChangeMember(member, { onSuccess: onSaved });
  // A first name of nothing but blanks blocks saving. With synced names that field isn't drawn, so
  // a missing first name must not hold back a new title.
  const canSave = !isPending && (synced.name || textOf("first_name").trim() !== "");

  const save = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault();
    const texts = Object.fromEntries(fields.map(({ name }) => [name, textOf(name).trim()]));
    if (canSave) change(onlyTyped(texts, typed));
  };
  return (
    <form onSubmit={save} className="flex min-w-0 flex-col gap-4">
      <DialogHeader>
        <DialogTitle>Edit member</DialogTitle>
        <DialogDescription>{member.email ?? userDisplayName(member)}</DialogDescription>
      </DialogHeader>
      {fields.map(({ name, label }) => (
        <div key={name} className="flex flex-col gap-1.5">
          <Label htmlFor={`member-${name}`}>{label}</Label>
          <Input
            id={`member-${name}`}
            maxLength={MAX_NAME_LENGTH}
            autoComplete="off"
            value={textOf(name)}
            onChange={(event) => setTyped({ ...typed, [name]: event.target.value })}
            analyticsId={`member-${name}`}
            analyticsCategory={CATEGORY}
          />
        </div>
      ))}
      <DialogFooter>
        <DialogClose variant="outline">Cancel</DialogClose>
        <Button
          type="submit"
          size="sm"
          disabled={!canSave}
          analyticsId="save-member"
          analyticsCategory={CATEGORY}
        >
          {isPending ? "Saving..." : "Save"}
        </Button>
      </DialogFooter>
    </form>
  );
}
