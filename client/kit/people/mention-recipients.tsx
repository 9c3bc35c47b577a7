/*
 * Lists people and groups in a column that scrolls once it is too tall, each with a picture, a
 * label and, where it adds something, a description.
 */
import type { MentionOption } from "@/client/core/mentions/mention-options";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";

interface MentionRecipientsProps {
  readonly recipients: readonly MentionOption[];
}

/** The people and groups whom a mention doesn't reach. */
export function MentionRecipients({ recipients }: MentionRecipientsProps) {
  // The target is the row's key, so it has to be unique across people and groups alike. Every kind
  // but "group" is drawn as a person, and a description equal to the label is left out rather than
  // shown twice.
  return (
    <ul className="posthog-sensitive flex max-h-60 flex-col gap-0.5 overflow-y-auto">
      {recipients.map(({ kind, target, label, description, imageUrl, icon }) => (
        <li key={target} className="flex min-w-0 items-center gap-2.5 py-1">
          {kind === "group" ? (
            <GroupIcon icon={icon} iconUrl={imageUrl} />
          ) : (
            <UserAvatar size="lg" src={imageUrl} fullName={label} alt="" fallbackColorKey={target} />
          )}
          <div className="min-w-0">
            <p className="truncate text-sm">{label}</p>
            {description !== label && (
              <p className="truncate text-secondary-foreground text-xs">{description}</p>
            )}
          </div>
        </li>
      ))}
    </ul>
  );
}
