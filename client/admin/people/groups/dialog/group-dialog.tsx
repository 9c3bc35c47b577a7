import { useRef } from "react";
import type { Group } from "@/api/types";
import { Dialog, DialogContent } from "@/client/kit/overlays/dialog";
import { useOpenings } from "@/client/kit/overlays/use-openings";
import { GroupForm } from "./group-form";

interface GroupDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** Without one a new group is created. */
  readonly group?: Group | undefined;
}

/** Creates or edits a group. */
export function GroupDialog({ open, onOpenChange, group }: GroupDialogProps) {
  const nameField = useRef<HTMLInputElement>(null);
  const openings = useOpenings(open);
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      <DialogContent initialFocus={group?.source === "scim" ? undefined : nameField} className="max-w-120">
        {/* Begins anew with each opening and each group. A group that is only read again leaves alone what was typed. */}
        <GroupForm
          key={`${openings} ${group?.id}`}
          group={group}
          nameFieldRef={nameField}
          onClose={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  );
}
