/*
 * Draws a mention in a chat text according to its kind. A person is handed on to `UserMention`,
 * which gets the id and the raw token; any other kind becomes a plain chip whose tooltip, worded
 * by `explain`, says who is meant.
 */
import { mentionChipClassName } from "@/client/core/mentions/mention-chip";
import { UserMention } from "@/client/kit/people/user-mention";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { MentionToken } from "@/shared/mentions/mention-tokens";

interface ChatMentionTokenProps {
  readonly token: MentionToken;
  readonly className?: string | undefined;
}

/** Somebody who is mentioned in a text. Draws a `span`, or an `a` for a person. */
export function ChatMentionToken({ token, className }: ChatMentionTokenProps) {
  // An empty label gives way to the target. The person's branch passes `fallbackLabel` on
  // unchanged instead, so an id isn't handed over as if it were a name.
  const label = token.fallbackLabel || token.target;
  if (token.kind === "user") {
    return (
      <UserMention
        userId={token.target}
        fallbackLabel={token.fallbackLabel}
        mentionToken={token.token}
        analyticsCategory="chat-mention"
        className={className}
      />
    );
  }
  return (
    <Tooltip content={explain(token, label)}>
      <span className={mentionChipClassName(className)} data-mention-token={token.token}>
        @{label}
      </span>
    </Tooltip>
  );
}

/**
 * Kinds other than group and agent fall through to the last line, where any target but "everyone"
 * is described as the Canvas's audience.
 */
function explain({ kind, target }: MentionToken, label: string): string {
  if (kind === "group") return `Members of ${label}`;
  if (kind === "agent") return "Korvel";
  return target === "everyone" ? "Everyone in this organization" : "Everyone with access to this Canvas";
}
