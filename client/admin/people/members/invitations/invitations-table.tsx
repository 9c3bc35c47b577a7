/*
 * Draws invitations as a table, in the order in which they come, with a coloured badge for the
 * state and a menu for those that can still be acted on. An accepted invitation gets no menu, as
 * there is nothing left to revoke or resend.
 */
import type { Invitation } from "@/api/types";
import { capitalize } from "@/client/core/format/words";
import { Badge } from "@/client/kit/basics/badge";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { CanvasDateCell } from "@/client/library/table/canvas-date-cell";
import { memberRoleLabel } from "../member-roles";
import { InvitationActionsMenu } from "./invitation-actions-menu";

/**
 * An empty list is fine and gives the head alone, which InvitationsList uses while it waits for
 * its first answer.
 */
export function InvitationsTable({ invitations }: { readonly invitations: readonly Invitation[] }) {
  // With the fixed layout, the email column gets the width that the others leave. Long addresses
  // are cut off there, and the title attribute holds them in full.
  return (
    <Table className="min-w-140 table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="pl-4">Email</TableHead>
          <TableHead className="w-24">Role</TableHead>
          <TableHead className="w-44">Last updated</TableHead>
          <TableHead className="w-26">Status</TableHead>
          <TableHead className="w-12 pr-4">
            <span className="sr-only">Actions</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {invitations.map((invitation) => (
          <TableRow key={invitation.id}>
            <TableCell title={invitation.email} className="h-11 truncate py-0 pl-4 font-medium">
              {invitation.email}
            </TableCell>
            <TableCell className="py-0">{memberRoleLabel(invitation.role)}</TableCell>
            <TableCell className="truncate py-0">
              <CanvasDateCell updatedAt={invitation.updated_at} />
            </TableCell>
            <TableCell className="py-0">
              <Badge size="sm" variant={stateVariant(invitation.state)}>
                {capitalize(invitation.state)}
              </Badge>
            </TableCell>
            <TableCell className="py-0 pr-4 text-right">
              {invitation.state !== "accepted" && <InvitationActionsMenu invitation={invitation} />}
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

/**
 * The state is a plain string, so the last case takes whatever remains: "revoked" gives "outline",
 * and so would a state that isn't named here.
 */
function stateVariant(state: string) {
  if (state === "accepted") return "success";
  return state === "pending" ? "default" : "outline";
}
