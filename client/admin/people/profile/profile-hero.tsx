/*
 * Draws the top of a profile: avatar, name, badges and whichever of email, title and description
 * the user has. It keeps no state and works purely from the user passed in.
 */
import type { User } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";
import { PageHeading } from "@/client/kit/chrome/page-heading";
import { Icon } from "@/client/kit/icons/icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { ProfileEmailLine } from "./profile-email-line";
import { profileName } from "./profile-viewer";

/** Who somebody is. */
export function ProfileHero({ user }: { readonly user: User }) {
  // Falls back to the email and then to "User", so the heading and the avatar's initials have some
  // text to work with.
  const name = profileName(user);
  const isBot = user.type === "bot";
  // The avatar's alt is empty because the name stands right beside it and would otherwise be read
  // twice. Its fallback colour is keyed by id, so renaming a user doesn't change the key. The
  // badges are independent of each other: a disabled bot with the admin role carries all three.
  return (
    <section className="flex flex-col gap-5 sm:flex-row sm:items-center">
      <UserAvatar
        size="xl"
        src={user.profile_picture_url}
        fullName={name}
        alt=""
        fallbackColorKey={user.id}
        className="size-24"
        fallbackClassName="text-[2rem]"
      />
      <div className="flex min-w-0 flex-col gap-1 text-sm">
        <div className="flex min-w-0 items-center gap-2">
          <PageHeading className="truncate">{name}</PageHeading>
          {isBot && (
            <Badge variant="ghost" size="sm">
              <Icon name="IconCuteRobot" />
              Bot
            </Badge>
          )}
          {user.role === "admin" && (
            <Badge variant="contrast" size="sm">
              Admin
            </Badge>
          )}
          {user.status === "disabled" && (
            <Badge variant="destructive" size="sm">
              Disabled
            </Badge>
          )}
        </div>
        {/* A bot's address is only a technical one. */}
        {user.email && !isBot && <ProfileEmailLine email={user.email} />}
        {user.title && <p className="text-secondary-foreground">{user.title}</p>}
        {user.description && <p className="text-pretty">{user.description}</p>}
      </div>
    </section>
  );
}
