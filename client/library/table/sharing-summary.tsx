/*
 * Sums up a canvas's permissions as a type string, a row of marks and a label. Broad audiences
 * (public, organization) are gathered first, then groups with admins counted among them, then
 * people without the creator. All three results are built from these same lists in this same
 * order, so marks and words agree. Both early returns for unreadable sharing give no components,
 * which makes the cell draw nothing.
 */
import type { ReactNode } from "react";
import type { Canvas, CanvasPermission, CurrentUser, Group, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { distinctById } from "@/shared/plain-values";
import { MARK_CLASSES, SharedWithMarks } from "./shared-with-marks";

/** Of people after the first few only the number is said. */
const NAMED_PEOPLE = 3;

export interface SharingSummary {
  /** The kinds of access there are, joined with "+", else "private" or, where nobody may know, "unknown". */
  readonly type: string;
  readonly components: readonly ReactNode[];
  /** The same in words. */
  readonly label: string;
}

export type SharedGroup = Pick<Group, "id" | "name" | "icon" | "icon_url">;

/**
 * Shaped like a group, so admins are drawn, counted and named by the same code as real groups.
 */
const ADMINS: SharedGroup = { id: "admins", name: "admins", icon: "IconPeopleGear" };

const PRIVATE: SharingSummary = {
  type: "private",
  label: "Private",
  components: [
    <span key="private" className="flex items-center gap-2 text-secondary-foreground">
      <span className="flex size-6 items-center justify-center text-icon-stroke">
        <Icon name="IconLock" size={14} />
      </span>
      Private
    </span>,
  ],
};

/** Who may open a canvas besides whoever made it, at a glance. */
export function summarizeCanvasSharing(
  { type, permissions, creator }: Canvas,
  user: CurrentUser | null,
): SharingSummary {
  if (type === "shared") return { type: "unknown", components: [], label: "" };
  if (!permissions) return { type: "private", components: [], label: "" };

  const audiences = audiencesOf(permissions, user?.organization?.name);
  const groups = [
    ...(hasKind(permissions, "admins") ? [ADMINS] : []),
    ...distinctById(permissions.map(({ grantee_group }) => grantee_group)),
  ];
  // Grants to others than users yield null, and `distinctById` has to drop those before the filter
  // reads an id. Without a creator the comparison is with undefined, so nobody is removed.
  const people = distinctById(permissions.map(personOf)).filter(({ id }) => id !== creator?.id);
  const hasNamed = groups.length + people.length > 0;
  // A list that holds only the creator's grant ends here: known to be private, unlike the missing
  // list above, and so worth a mark.
  if (audiences.length === 0 && !hasNamed) return PRIVATE;

  // The order of the pushes fixes the type: organization, a group and a person give
  // "organization+groups+users".
  const kinds = audiences.map(({ kind }) => kind);
  if (groups.length > 0) kinds.push("groups");
  if (people.length > 0) kinds.push("users");
  const labels = audiences.map(({ label }) => label);
  if (hasNamed) labels.push(`Shared with ${namesOf(groups, people)}`);
  const components: ReactNode[] = audiences.map(({ kind, icon, label }) => (
    <span key={kind} data-editor-tooltip={label} className={MARK_CLASSES}>
      <Icon name={icon} size={14} />
    </span>
  ));
  // Each audience mark stands apart and takes the room of two, so their number is passed on: with
  // one of them, 6 - 2 = 4 places remain for groups and people.
  if (hasNamed) {
    components.push(
      <SharedWithMarks key="named" groups={groups} people={people} marksBefore={audiences.length} />,
    );
  }
  return { type: kinds.join("+"), components, label: labels.join(", ") };
}

interface Audience {
  readonly kind: string;
  readonly icon: IconName;
  readonly label: string;
}

function audiencesOf(
  permissions: readonly CanvasPermission[],
  organization: string | null | undefined,
): Audience[] {
  const audiences: Audience[] = [];
  if (hasKind(permissions, "public")) {
    audiences.push({ kind: "public", icon: "IconGlobus", label: "Anyone with the link can access" });
  }
  if (hasKind(permissions, "organization")) {
    const label = organization ? `Shared with ${organization}` : "Organization access";
    audiences.push({ kind: "organization", icon: "IconBuilding", label });
  }
  return audiences;
}

function hasKind(permissions: readonly CanvasPermission[], kind: CanvasPermission["grantee_type"]): boolean {
  return permissions.some(({ grantee_type }) => grantee_type === kind);
}

function personOf({ grantee_type, grantee_user }: CanvasPermission) {
  return grantee_type === "user" ? grantee_user : null;
}

function namesOf(groups: readonly SharedGroup[], people: readonly User[]): string {
  // Five people leave 2 to count; with three or fewer this is zero or negative, and nothing is
  // added. Groups are named in full.
  const rest = people.length - NAMED_PEOPLE;
  return [
    ...groups.map(({ name }) => name),
    ...people.slice(0, NAMED_PEOPLE).map(userDisplayName),
    ...(rest > 0 ? [`${rest} more`] : []),
  ].join(", ");
}
