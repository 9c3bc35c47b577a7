import type { CSSProperties } from "react";
import type { User } from "@/api/types";
import { colorFromName, getInitials, userDisplayName } from "@/client/core/format/people";
import { cn } from "@/client/kit/cn";

interface RowFaceProps {
  readonly person: User;
  readonly className?: string;
}

/**
 * Somebody's picture or initial, on a row. A picture as a background costs the browser a fraction of an image that is cut
 * round, and there are thousands of them in a long list.
 */
export function RowFace({ person, className }: RowFaceProps) {
  const name = userDisplayName(person);
  const { id, profile_picture_url: address } = person;
  const style: CSSProperties = address
    ? { backgroundImage: `url(${JSON.stringify(address)})` }
    : { backgroundColor: colorFromName(id) };
  return (
    <span
      role="img"
      aria-label={name}
      style={style}
      className={cn(
        "inline-flex size-5 shrink-0 items-center justify-center rounded-full bg-center bg-cover align-middle font-medium text-[10px] text-background uppercase",
        className,
      )}
    >
      {!address && getInitials(name)}
    </span>
  );
}
