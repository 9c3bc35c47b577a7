import type { ReactNode } from "react";
import type { Connection, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { isStaticIconAddress, useConnectionLogoUrl } from "@/client/core/logos/logos";
import { cn } from "@/client/kit/cn";
import { UserAvatar } from "@/client/kit/people/user-avatar";

interface ConnectionLogoProps {
  readonly connection: Pick<Connection, "logo_url" | "logo_url_dark">;
  /** For connections without a logo; without it too, nothing is drawn. */
  readonly fallbackUrl?: string;
  /** Gives the size, within which the logo keeps its proportions. */
  readonly className?: string;
}

/** A connection's logo for the theme in force, silent beside its name. */
export function ConnectionLogo({ connection, fallbackUrl, className }: ConnectionLogoProps) {
  const address = useConnectionLogoUrl(connection) ?? fallbackUrl;
  if (!address) return null;
  const isOneColour = !connection.logo_url_dark && isStaticIconAddress(address);
  return (
    <img
      src={address}
      alt=""
      aria-hidden
      draggable={false}
      className={cn("shrink-0 object-contain", isOneColour && "dark:invert", className)}
    />
  );
}

interface ConnectionLogoWithOwnerProps {
  readonly logo: ReactNode;
  readonly owner: User;
}

/** A logo with the face of whoever shares the connection. */
export function ConnectionLogoWithOwner({ logo, owner }: ConnectionLogoWithOwnerProps) {
  return (
    <span className="relative inline-flex shrink-0">
      {logo}
      <UserAvatar
        size="sm"
        src={owner.profile_picture_url}
        fullName={userDisplayName(owner)}
        alt=""
        fallbackColorKey={owner.id}
        className="absolute -right-1 -bottom-1 ring-2 ring-background"
      />
    </span>
  );
}
