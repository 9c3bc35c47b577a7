import { UserMention } from "@/client/kit/people/user-mention";

interface SubagentPrivacyNoticeProps {
  readonly ownerId: string;
}

/** Stands in place of work that only somebody else may watch. */
export function SubagentPrivacyNotice({ ownerId }: SubagentPrivacyNoticeProps) {
  return (
    <div className="text-sm">
      <p className="font-medium">Subagent activity</p>
      <p className="mt-1 text-pretty text-secondary-foreground">
        Started by <UserMention userId={ownerId} analyticsCategory="canvas-chat" />. Only they can view this
        subagent’s activity.
      </p>
    </div>
  );
}
