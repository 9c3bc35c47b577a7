/*
 * Lays groups out as a table, one row each with name, some faces and a menu, or shows a status
 * text when the list is empty. The callbacks for the menu come in through the table's props and go
 * on to every row, joined there by the row's own group. The faces use one of them too, so a click
 * on their overflow calls the same onManageMembers that the menu receives. Nothing is loaded or
 * kept in state here.
 */
import type { Group } from "@/api/types";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { AvatarGroup } from "@/client/kit/people/avatar-group";
import { avatarGroupUser } from "@/client/kit/people/avatar-group-user";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { DirectorySyncedIndicator } from "./directory-synced-indicator";
import { GroupActionsMenu, type GroupActionsProps } from "./group-actions-menu";

/**
 * Limits the faces in a row, not the number that is told: the whole count goes to AvatarGroup
 * separately.
 */
const SHOWN_FACES = 5;

/**
 * Everything the menu needs except the group, which each row supplies. A prop added to the menu
 * becomes one of the table as well and reaches the menu through the rest spread.
 */
export interface GroupsTableProps extends Omit<GroupActionsProps, "group"> {
  readonly groups: readonly Group[];
  /** Stands there when there are none. */
  readonly emptyMessage: string;
}

/** Groups with their members and a menu each. */
export function GroupsTable({ groups, emptyMessage, ...actions }: GroupsTableProps) {
  if (groups.length === 0) {
    return (
      <p role="status" className="px-4 pt-4 pb-10 text-center text-secondary-foreground text-sm">
        {emptyMessage}
      </p>
    );
  }
  return (
    <Table className="table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="h-9 pl-4">Name</TableHead>
          <TableHead className="h-9 w-30 @md:w-40">Members</TableHead>
          <TableHead className="h-9 w-12">
            <span className="sr-only">Actions</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {groups.map((group) => (
          <TableRow key={group.id}>
            <TableCell className="h-12 py-1.5 pl-4">
              <GroupName group={group} />
            </TableCell>
            <TableCell className="py-0">
              <GroupFaces group={group} onManageMembers={actions.onManageMembers} />
            </TableCell>
            <TableCell className="py-0 pr-4 text-right">
              <GroupActionsMenu {...actions} group={group} />
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

/**
 * The nested min-w-0 lets the flex boxes get narrower than their text; without it a long name
 * would push the row wide instead of being cut off.
 */
function GroupName({ group: { name, description, icon, icon_url, source } }: { readonly group: Group }) {
  return (
    <div className="flex min-w-0 items-center gap-3">
      <IconTile>
        <GroupIcon icon={icon} iconUrl={icon_url} className={icon_url ? "size-6" : undefined} />
      </IconTile>
      <div className="min-w-0">
        <div className="flex min-w-0 items-center gap-1.5">
          <span className="truncate font-medium">{name}</span>
          {source === "scim" && <DirectorySyncedIndicator className="size-3" />}
        </div>
        {description && <p className="truncate text-secondary-foreground text-xs">{description}</p>}
      </div>
    </div>
  );
}

interface GroupFacesProps extends Pick<GroupsTableProps, "onManageMembers"> {
  readonly group: Group;
}

function GroupFaces({ group, onManageMembers }: GroupFacesProps) {
  // Count and preview are separate fields. With a count of 12 and five people in the preview, five
  // users and a total of 12 are handed on; a missing count reads as 0 and gives the dash, whatever
  // the preview holds.
  const { member_count: count = 0, member_preview: preview = [] } = group;
  if (count === 0) return <span className="text-muted-foreground">—</span>;
  return (
    <AvatarGroup
      users={preview.map(avatarGroupUser)}
      size="lg"
      maxDisplayed={SHOWN_FACES}
      totalCount={count}
      onOverflowClick={() => onManageMembers(group)}
    />
  );
}
