import type { User } from "@/api/types";

/** A bot's address is only a technical one: it names nobody. */
export function botDisplayName({ full_name }: Pick<User, "full_name">): string {
  return full_name || "Unnamed bot";
}
