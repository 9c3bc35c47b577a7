/*
 * Draws a small picture for a connected system: the caller's address goes first, then the logo
 * that `resourceSource` knows, then a kit icon.
 */
import { isStaticIconAddress } from "@/client/core/logos/logos";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { resourceSource } from "./resource-sources";

interface ResourceSourceIconProps {
  readonly source: string;
  readonly iconUrl?: string | undefined;
}

/** The connected system's own picture, or the one that the client has for it. */
export function ResourceSourceIcon({ source, iconUrl }: ResourceSourceIconProps) {
  const { icon, logoUrl } = resourceSource(source);
  const address = iconUrl ?? logoUrl;
  if (address) {
    const isMonochrome = isStaticIconAddress(address);
    return <img src={address} alt="" className={cn("size-3.5 shrink-0", isMonochrome && "dark:invert")} />;
  }
  // `google_tasks` has no logo, so without an `iconUrl` it ends here with `IconCircleCheck`; an
  // unknown source draws nothing.
  return icon ? <Icon name={icon} size={14} className="shrink-0 text-icon-stroke" /> : null;
}
