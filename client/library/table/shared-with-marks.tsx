import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { AvatarGroup } from "@/client/kit/people/avatar-group";
import { avatarGroupUser } from "@/client/kit/people/avatar-group-user";
import { GroupIcon } from "@/client/kit/people/group-icon";
import type { SharedGroup } from "./sharing-summary";

const SHOWN_PEOPLE = 3;
/** As many overlapping marks fit into the column; one that stands apart takes the room of two. */
const MARKS_IN_COLUMN = 6;

interface SharedWithMarksProps {
  readonly groups: readonly SharedGroup[];
  readonly people: readonly User[];
  /** How many marks stand apart before these. */
  readonly marksBefore: number;
}

/** The groups and people with whom a canvas is shared, and the number of those for whom there is no room. */
export function SharedWithMarks({ groups, people, marksBefore }: SharedWithMarksProps) {
  const room = MARKS_IN_COLUMN - 2 * marksBefore;
  const isFitting = groups.length + people.length <= room && people.length <= SHOWN_PEOPLE;
  // The number needs the room of one.
  const shownGroups = isFitting ? groups.length : Math.min(groups.length, room - 1);
  const shownPeople = isFitting ? people.length : Math.min(SHOWN_PEOPLE, room - 1 - shownGroups);
  const rest = groups.slice(shownGroups);
  return (
    <span className="flex items-center -space-x-2">
      {groups.slice(0, shownGroups).map(({ id, name, icon = null, icon_url = null }) => (
        <span
          key={id}
          data-editor-tooltip={`Shared with ${name}`}
          className="rounded-full bg-background ring-2 ring-background"
        >
          <IconTile round className="size-6">
            <GroupIcon icon={icon} iconUrl={icon_url} className="size-3.5" />
          </IconTile>
        </span>
      ))}
      {rest.length + people.length > 0 && (
        <span
          data-editor-tooltip={[...rest.map(({ name }) => name), ...people.map(userDisplayName)].join("\n")}
          className="flex"
        >
          <AvatarGroup
            users={people.map(avatarGroupUser)}
            maxDisplayed={shownPeople}
            totalCount={rest.length + people.length}
            interactive={false}
          />
        </span>
      )}
    </span>
  );
}
