/*
 * Picks the picture beside a comment: the user's avatar if the message has a user, the product
 * logo for an assistant's message without one, otherwise nothing. Both pictures are hidden from
 * screen readers.
 */
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { productLogoUrl } from "@/client/core/logos/logos";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";

/** The picture of who wrote a comment. The name stands beside it. */
export function CommentAuthorMark({ message }: { readonly message: Pick<ChatMessage, "role" | "user"> }) {
  // Checked before the role, so an assistant's message that carries a user shows that user's
  // avatar.
  if (message.user) {
    return (
      <span aria-hidden className="flex shrink-0">
        <UserAvatarLabel
          user={message.user}
          size="small"
          initialsCount={1}
          showName={false}
          showRole={false}
          className="size-5"
        />
      </span>
    );
  }
  if (message.role !== "assistant") return null;
  return <img src={productLogoUrl} alt="" className="size-5 shrink-0 rounded-sm" />;
}
