import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";

/**
 * Says who uses a skill: "You and 2 others use this skill".
 * @param first The one who is named, as far as their record is there.
 */
export function installersText(count: number, first: User | undefined, ownId: string | undefined): string {
  const isOwn = first !== undefined && first.id === ownId;
  if (count === 1 && isOwn) return "Used only by you";
  const name = isOwn ? "You" : first && userDisplayName(first).split(/\s+/, 1)[0];
  return `${subject(count, name)} ${count === 1 ? "uses" : "use"} this skill`;
}

function subject(count: number, name: string | undefined): string {
  if (!name) return `${count} ${count === 1 ? "person" : "people"}`;
  const others = count - 1;
  return others > 0 ? `${name} and ${others} ${others === 1 ? "other" : "others"}` : name;
}
