/*
 * Lays members out as table rows with name, title, role and an actions menu. It holds no state and
 * keeps the order it is given, so searching, filtering and paging are up to the caller. The name
 * cell compares the member with the session's user to mark one's own entry, and also carries the
 * signs for directory sync and disabled accounts.
 */
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { DirectorySyncedIndicator } from "../../groups/directory-synced-indicator";
import { memberRoleLabel } from "../member-roles";
import { MemberActionsMenu } from "./member-actions-menu";

/**
 * With a fixed layout the header row sets the widths: three columns have their own and Name takes
 * the rest. Long texts are therefore cut off instead of widening the table.
 */
export function MembersTable({ members }: { readonly members: readonly User[] }) {
  // Keyed by id, a row keeps its menu state, such as an open edit dialog, when the member's data
  // is replaced after a change. An empty title shows the dash just as a missing one does.
  return (
    <Table className="min-w-140 table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="pl-4">Name</TableHead>
          <TableHead className="w-48">Title</TableHead>
          <TableHead className="w-24">Role</TableHead>
          <TableHead className="w-12 pr-4">
            <span className="sr-only">Actions</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {members.map((member) => (
          <TableRow key={member.id}>
            <TableCell className="h-12 py-0 pl-4">
              <MemberName member={member} />
            </TableCell>
            <TableCell title={member.title ?? undefined} className="truncate py-0">
              {member.title || "—"}
            </TableCell>
            <TableCell className="py-0">{memberRoleLabel(member.role)}</TableCell>
            <TableCell className="py-0 pr-4 text-right">
              <MemberActionsMenu member={member} />
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

/**
 * The nested min-w-0 are needed for truncation, since a flex item won't otherwise shrink below the
 * width of its content.
 */
function MemberName({ member }: { readonly member: User }) {
  const { user } = useSession();
  // Also used for the tab title and the avatar, while " (you)" is added to the link's text alone.
  // The avatar has an empty alt because the name stands right beside it and would be read twice.
  const name = userDisplayName(member);
  return (
    <div className="flex min-w-0 items-center gap-3">
      <UserAvatar
        size="xl"
        src={member.profile_picture_url}
        fullName={name}
        alt=""
        fallbackColorKey={member.id}
      />
      <div className="min-w-0">
        <div className="flex min-w-0 items-center gap-1.5">
          <AppLink
            unstyled
            to="/users/$userId"
            params={{ userId: member.id }}
            data-tab-title={name}
            analyticsId="member-profile-link"
            analyticsCategory="org-members"
            className="truncate font-medium underline-offset-2 hover:underline"
          >
            {name}
            {member.id === user?.id && " (you)"}
          </AppLink>
          {member.directory_managed && <DirectorySyncedIndicator />}
          {member.status === "disabled" && (
            <Badge variant="destructive" size="sm">
              Disabled
            </Badge>
          )}
        </div>
        {member.email && <p className="truncate text-secondary-foreground text-xs">{member.email}</p>}
      </div>
    </div>
  );
}
