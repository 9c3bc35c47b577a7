import { useRef } from "react";
import type { Group } from "@/api/types";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { GroupMembers } from "./group-members";

interface GroupMembersDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly group: Group;
  readonly editable: boolean;
}

/** Who belongs to a group and, where people may change that, a field to add somebody. */
export function GroupMembersDialog({ open, onOpenChange, group, editable }: GroupMembersDialogProps) {
  const popup = useRef<HTMLDivElement>(null);
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      {/* In the field the focus would open its suggestions over the members. */}
      <DialogContent ref={popup} initialFocus={popup} className="max-w-112">
        <DialogHeader>
          <DialogTitle className="wrap-anywhere">{group.name}</DialogTitle>
          <DialogDescription>
            {editable
              ? "Add or remove members of this group."
              : "Membership of this group is managed automatically and cannot be edited."}
          </DialogDescription>
        </DialogHeader>
        <GroupMembers key={group.id} group={group} editable={editable} isOpen={open} />
      </DialogContent>
    </Dialog>
  );
}
