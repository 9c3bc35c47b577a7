import type { User } from "@/api/types";

/** Whose identity and connections a run uses. */
export interface RunAs {
  /** Nobody in particular: whoever starts the run. */
  readonly runAsUser: User | null;
  readonly creator: User | null | undefined;
}

export function runAsKind({ runAsUser, creator }: RunAs): "invoker" | "creator" | "bot" {
  if (!runAsUser) return "invoker";
  return runAsUser.id === creator?.id ? "creator" : "bot";
}

export function runAsBotLabel({ full_name }: Pick<User, "full_name">): string {
  return `${full_name || "Selected bot"} (bot)`;
}
