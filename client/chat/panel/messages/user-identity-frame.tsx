/*
 * Wraps what a person sent in the common message frame, adding a text label and a small avatar
 * made from the user. Side and visibility of the identity are passed through unchanged, so the
 * caller decides both.
 */
import type { ReactNode } from "react";
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { UserAvatarLabel } from "@/client/kit/people/user-avatar-label";
import { ChatMessageFrame } from "./chat-message-frame";

interface UserIdentityFrameProps {
  readonly user: User | null | undefined;
  /** The person or bot as whom the assistant worked, when that isn't `user`. */
  readonly runAsUser: User | undefined;
  readonly align: "start" | "end";
  readonly showIdentity: boolean;
  readonly children: ReactNode;
}

/** The frame of what a person said. */
export function UserIdentityFrame({
  user,
  runAsUser,
  align,
  showIdentity,
  children,
}: UserIdentityFrameProps) {
  // Absent people leave no stray separator: "Ana" with "Helper" gives "Ana · Ran as Helper",
  // "Helper" alone gives "Ran as Helper", and neither gives an empty label.
  const label = [
    ...(user ? [userDisplayName(user)] : []),
    ...(runAsUser ? [`Ran as ${userDisplayName(runAsUser)}`] : []),
  ].join(" · ");
  return (
    <ChatMessageFrame
      label={label}
      mark={
        user && (
          <UserAvatarLabel
            user={user}
            size="small"
            initialsCount={1}
            showName={false}
            showRole={false}
            showHoverCard
            className="size-[18px]"
          />
        )
      }
      align={align}
      showIdentity={showIdentity}
    >
      {children}
    </ChatMessageFrame>
  );
}
