/*
 * Shows an organization's picture, or its initials on a colour derived from its name.
 */
import { useState } from "react";
import { colorFromName, getInitials } from "@/client/core/format/people";
import { cn } from "@/client/kit/cn";

const SIZES = {
  sm: "size-5 rounded-sm text-xxs",
  md: "size-6 rounded-sm text-xs",
  lg: "size-8 rounded-md text-sm",
};

interface OrganizationAvatarProps {
  readonly url?: string | null | undefined;
  readonly name: string;
  readonly size?: keyof typeof SIZES;
  readonly active?: boolean;
}

/** An organization's picture, or its initials where it has none that loads. */
export function OrganizationAvatar({ url, name, size = "lg", active = false }: OrganizationAvatarProps) {
  // Holds the address that failed, not a mere flag, so that a new `url` gets its own try without a
  // reset.
  const [failedUrl, setFailedUrl] = useState<string>();
  // An empty name still gives a text for screen readers and for the initials.
  const label = name || "Organization";
  const classes = cn(
    "flex shrink-0 items-center justify-center",
    SIZES[size],
    active && "outline-2 outline-main-500 outline-offset-1",
  );
  // A missing, null or empty address goes straight to the initials, and so does one that failed,
  // on the render that `onError` causes.
  if (url && url !== failedUrl) {
    return (
      <img src={url} alt={label} className={cn("object-cover", classes)} onError={() => setFailedUrl(url)} />
    );
  }
  return (
    <span
      role="img"
      aria-label={label}
      className={cn("select-none font-semibold text-background", classes)}
      style={{ backgroundColor: colorFromName(name) }}
    >
      {getInitials(label, size === "lg").toUpperCase()}
    </span>
  );
}
