/*
 * Draws one recipient row for a mentioned user above a line on what a mere mention does. The name
 * comes from the mention itself, while the email and picture are looked up by the user's id.
 */
import { useUsersByIds } from "@/client/core/queries/users";
import { MentionRecipients } from "@/client/kit/people/mention-recipients";

interface MentionOnlyRecipientSummaryProps {
  readonly userId: string;
  readonly label: string;
}

/** Whom a mention doesn't reach, and what it does when the canvas isn't shared with them. */
export function MentionOnlyRecipientSummary({ userId, label }: MentionOnlyRecipientSummaryProps) {
  const user = useUsersByIds([userId]).usersById.get(userId);
  // While the user isn't known both are undefined, and the spreads below leave their keys out, so
  // the row shows the label alone.
  const { email, profile_picture_url: imageUrl } = user ?? {};
  return (
    <div className="flex flex-col gap-2">
      <MentionRecipients
        recipients={[
          {
            kind: "user",
            target: userId,
            label,
            ...(email && { description: email }),
            ...(imageUrl && { imageUrl }),
          },
        ]}
      />
      <p className="text-secondary-foreground text-xs">
        <strong className="font-medium text-foreground">Mention only</strong> does not share or send a
        notification.
      </p>
    </div>
  );
}
