/*
 * Draws the pictures and the link that restriction rows show. A resource's picture falls back from
 * its own icon or image to that of its type and then to nothing, while a system without a logo
 * gets a globe. Icon names are looked up in the registry before they are drawn, and an address is
 * checked before it becomes a link. Some pictures are inverted in the dark theme so that they stay
 * visible on a dark ground.
 */
import type { RestrictionSystemSchema } from "@/api/types";
import { isBuiltinLogoKey, isStaticIconAddress, useConnectionLogoUrl } from "@/client/core/logos/logos";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { checkAddress } from "@/shared/address/check-address";

/** A system's logo, silent beside its name. */
export function SystemLogo({
  system,
}: {
  readonly system: Pick<RestrictionSystemSchema, "key" | "icon_url" | "icon_url_dark">;
}) {
  const { key, icon_url, icon_url_dark } = system;
  // Stands before the early return because a hook has to run on each render.
  const address = useConnectionLogoUrl({ logo_url: icon_url ?? null, logo_url_dark: icon_url_dark ?? null });
  if (!address) return <Icon name="IconGlobus" className="shrink-0 text-icon-stroke" />;
  // A separate dark address means that the logo comes with a dark form, so it isn't inverted.
  // Without one, only a built-in key or a static icon address leads to inversion, which would
  // falsify the colours of other logos.
  const isMonochrome = !icon_url_dark && (isBuiltinLogoKey(key) || isStaticIconAddress(address));
  return (
    <img
      src={address}
      alt=""
      className={cn("size-4 shrink-0 object-contain", isMonochrome && "dark:invert")}
    />
  );
}

interface TypeIconProps {
  readonly icon: string | null | undefined;
  readonly iconUrl: string | null | undefined;
  readonly label: string | null | undefined;
}

/** What stands for all resources of a type. */
export function ResourceTypeIcon({ icon, iconUrl, label }: TypeIconProps) {
  // An icon text that isn't a registered name is not shown here, unlike in `ResourceIcon`, but
  // gives way to the image.
  if (icon && isIconName(icon)) return <Icon name={icon} className="shrink-0 text-icon-stroke" />;
  if (!iconUrl) return null;
  return <img src={iconUrl} alt={label || "Resource"} className="size-4 shrink-0 dark:invert" />;
}

interface ResourceIconProps {
  readonly icon: string | null | undefined;
  readonly imageUrl: string | null | undefined;
  readonly typeIcon: string | null | undefined;
  readonly typeIconUrl: string | null | undefined;
  readonly label: string | null | undefined;
}

/** A resource's own icon, emoji or picture, or else that of its type. */
export function ResourceIcon({ icon, imageUrl, typeIcon, typeIconUrl, label }: ResourceIconProps) {
  // This has to come before the test for any text: a registered name is a text too, and
  // "IconGlobus" would otherwise appear as letters.
  if (icon && isIconName(icon)) return <Icon name={icon} className="shrink-0 text-icon-stroke" />;
  if (icon) {
    return (
      <span aria-hidden className="shrink-0 text-sm leading-none">
        {icon}
      </span>
    );
  }
  // Reached only without an icon text, so the type's picture stands in when the resource has
  // neither icon nor image.
  if (!imageUrl) return <ResourceTypeIcon icon={typeIcon} iconUrl={typeIconUrl} label={label} />;
  return (
    <img
      src={imageUrl}
      alt={label || "Resource"}
      className={cn(
        "size-4 shrink-0 rounded-full object-cover",
        isStaticIconAddress(imageUrl) && "dark:invert",
      )}
    />
  );
}

interface ResourceExternalLinkProps {
  readonly address: string | null | undefined;
  readonly label?: string | null | undefined;
  readonly className?: string;
}

/** Opens a resource in its own system. Nothing for an address that leads elsewhere than to the web. */
export function ResourceExternalLink({ address, label, className }: ResourceExternalLinkProps) {
  const checked = address ? checkAddress(address) : undefined;
  // A missing or empty address leaves `checked` undefined and ends here, as does one of another
  // kind, such as `javascript:`. The link then takes the checked `href` and not the address as it
  // came.
  if (checked?.kind !== "web") return null;
  const name = label ? `Open ${label}` : "Open link";
  return (
    <Tooltip content={name}>
      <ExternalLink
        href={checked.href}
        aria-label={name}
        variant="icon"
        analyticsId="resource-external-link"
        analyticsCategory="restrictions"
        className={cn("size-5 rounded-sm", className)}
        // The row around it would take the click for its own.
        onClick={(event) => event.stopPropagation()}
        onMouseDown={(event) => event.stopPropagation()}
      >
        <Icon name="IconSquareArrowTopRight" size={14} />
      </ExternalLink>
    </Tooltip>
  );
}
