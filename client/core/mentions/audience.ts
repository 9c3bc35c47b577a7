/** Whom a chat message can call without naming them, in the order of the list. */
export const AUDIENCE_MENTION_TARGETS = [
  { target: "here", description: "Notify everyone with access to this Canvas" },
  { target: "everyone", description: "Notify everyone in your organization" },
] as const;

/**
 * Whom the canvas must be shared with for the mention to reach: the organization, those of the mentioned who lack
 * access (and then only if the writer wants it), or nobody new.
 */
export function mentionNotificationScope(mention: {
  readonly kind: string;
  readonly target: string;
}): "organization" | "optional" | "none" {
  if (mention.kind === "audience" && mention.target === "everyone") return "organization";
  return mention.kind === "user" || mention.kind === "group" ? "optional" : "none";
}
