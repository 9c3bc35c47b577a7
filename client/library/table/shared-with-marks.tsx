import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { cn } from "@/client/kit/cn";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { RowFace } from "./row-face";
import type { SharedGroup } from "./sharing-summary";

const SHOWN_PEOPLE = 3;
/** As many overlapping marks fit into the column; one that stands apart takes the room of two. */
const MARKS_IN_COLUMN = 6;

export const MARK_CLASSES =
  "flex size-6 shrink-0 items-center justify-center rounded-full bg-accent text-icon-stroke";
/** Parts a mark from the one that it covers. */
const RING = "shadow-[0_0_0_2px_var(--color-background)]";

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
  const shownPeople = isFitting
    ? people.length
    : Math.min(SHOWN_PEOPLE, people.length, room - 1 - shownGroups);
  const rest = groups.length + people.length - shownGroups - shownPeople;
  return (
    <span
      data-editor-tooltip={[...groups.map(({ name }) => name), ...people.map(userDisplayName)].join("\n")}
      className="flex items-center -space-x-2"
    >
      {groups.slice(0, shownGroups).map(({ id, icon = null, icon_url = null }) => (
        <span key={id} className={cn("rounded-full bg-background", RING)}>
          <span className={MARK_CLASSES}>
            <GroupIcon icon={icon} iconUrl={icon_url} className="size-3.5" />
          </span>
        </span>
      ))}
      {people.slice(0, shownPeople).map((person) => (
        <RowFace key={person.id} person={person} className={cn("size-6 text-[12px]", RING)} />
      ))}
      {rest > 0 && (
        <span
          className={cn(
            "flex h-6 min-w-6 items-center justify-center rounded-full bg-elevation-2 px-1 font-medium text-[10px] text-secondary-foreground tabular-nums",
            RING,
          )}
        >
          +{rest}
        </span>
      )}
    </span>
  );
}
