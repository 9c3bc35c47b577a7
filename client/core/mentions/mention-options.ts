/*
 * Turns user records, group records and the fixed audience targets into options of one shape, and
 * orders a list of options against typed text. The ranking reads its fields through a function of
 * the caller, so lists of other types can be ranked too. Each option gets the number of the first
 * test it passes; those that pass none drop out, and the rest are sorted by kind, then by that
 * number, then by name.
 */
import type { Group, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { countOf } from "@/client/core/format/words";
import type { MentionKind } from "@/shared/mentions/mention-tokens";
import { AUDIENCE_MENTION_TARGETS } from "./audience";

/** Somebody or something that a text can mention. */
export interface MentionOption {
  readonly kind: MentionKind;
  /** The record's id, or the key of an audience. */
  readonly target: string;
  readonly label: string;
  readonly description?: string;
  readonly imageUrl?: string;
  /** Icon name or emoji. */
  readonly icon?: string;
}

/** What of an option is compared with the typed text. */
interface MentionFields {
  readonly name: string;
  readonly description?: string;
  readonly kind?: MentionKind;
}

const KIND_ORDER: Readonly<Record<MentionKind, number>> = { user: 0, agent: 1, group: 2, audience: 3 };

export function userMentionOption(user: User): MentionOption {
  return {
    kind: "user",
    target: user.id,
    label: userDisplayName(user),
    description: user.email ?? undefined,
    imageUrl: user.profile_picture_url ?? undefined,
  };
}

export function groupMentionOption(group: Group): MentionOption {
  const count = group.member_count ?? 0;
  return {
    kind: "group",
    target: group.id,
    label: group.name,
    description: `User group · ${countOf(count, "member")}`,
    imageUrl: group.icon_url ?? undefined,
    icon: group.icon ?? undefined,
  };
}

export const audienceMentionOptions: readonly MentionOption[] = AUDIENCE_MENTION_TARGETS.map(
  ({ target, description }) => ({ kind: "audience", target, label: target, description }),
);

/** The options that match the typed text, people first and the closest match first among its kind. */
export function rankMentionOptions<Option>(
  options: readonly Option[],
  query: string,
  fieldsOf: (option: Option) => MentionFields,
): readonly Option[] {
  const text = normalize(query);
  // Every text starts with an empty one, so without this return all options would match and be
  // sorted anew instead of keeping their order.
  if (text === "") return options;
  return options
    .map((option) => {
      // An option without a kind counts as a user, so a list that gives no kinds is ordered by
      // rank and name alone.
      const { name, description = "", kind = "user" } = fieldsOf(option);
      return { option, name, kind, rank: matchRank(normalize(name), normalize(description), text) };
    })
    .filter((match) => match.rank !== undefined)
    .sort((a, b) => {
      if (a.kind !== b.kind) return KIND_ORDER[a.kind] - KIND_ORDER[b.kind];
      // The sort is stable: a 0 keeps audiences in the order of their list, however closely each
      // one matches.
      if (a.kind === "audience") return 0;
      return (a.rank ?? 0) - (b.rank ?? 0) || a.name.localeCompare(b.name);
    })
    .map((match) => match.option);
}

/** 0 is the closest match; nothing means none. */
function matchRank(name: string, description: string, query: string): number | undefined {
  const tests = [
    name === query,
    name.startsWith(query),
    hasWordStartingWith(name, query),
    description === query,
    description.startsWith(query),
    hasWordStartingWith(description, query),
    name.includes(query),
    description.includes(query),
  ];
  const rank = tests.indexOf(true);
  return rank === -1 ? undefined : rank;
}

function hasWordStartingWith(text: string, query: string): boolean {
  return text.split(/\s+/).some((word) => word.startsWith(query));
}

function normalize(text: string): string {
  return text.trim().toLowerCase();
}
