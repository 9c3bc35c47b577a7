/*
 * Shows a user's accounts in outside tools as labelled chips on the profile. Identities are
 * fetched by user id and mapped to chips, while ProfileChipSection draws the loading, error and
 * empty states. Each chip becomes a link if its address passes checkedLink with an href, and plain
 * text otherwise.
 */
import type { LinkedIdentity } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { ProfileChipSection } from "./profile-chip-section";

/** Who somebody is in outside tools. */
export function ProfileIdentitiesSection({ userId }: { readonly userId: string }) {
  const query = useApiQuery("get", "/users/{user_id}/identities", { params: { path: { user_id: userId } } });
  // The key joins provider and external id, since one provider can appear more than once; the
  // display name stands in where the external id is missing. Chips stay undefined until there is
  // data, so that the section doesn't take loading for an empty list.
  return (
    <ProfileChipSection
      title="Identities"
      emptyText="No linked identities."
      errorCategory="user-profile-identities-error-state"
      query={query}
      chips={
        query.data &&
        (query.data.data ?? []).map((identity) => (
          <ProfileIdentityChip
            key={`${identity.provider}-${identity.external_id ?? identity.display_name}`}
            identity={identity}
          />
        ))
      }
    />
  );
}

/**
 * These classes depend on no props, so they are computed once for all the chips.
 */
const CHIP_CLASSES = buttonVariants({ variant: "outline", size: "sm" });

function ProfileIdentityChip({ identity }: { readonly identity: LinkedIdentity }) {
  const { provider_name, logo_url, url } = identity;
  const label = identityLabel(identity);
  const content = (
    <>
      <ConnectionLogo connection={{ logo_url }} className="size-4" />
      <span className="max-w-48 truncate">{label}</span>
    </>
  );
  // An empty or missing url skips the check. The result's props are spread onto the link as they
  // are, so the href used is the one that checkedLink returned, not the raw url.
  const link = url ? checkedLink(url) : undefined;
  // Both branches draw the same content. The link's label puts the provider before the name,
  // because sighted users learn the provider from the logo and the tooltip.
  return (
    <Tooltip content={provider_name}>
      {link?.href ? (
        <ExternalLink
          unstyled
          {...link}
          aria-label={`${provider_name}: ${label}`}
          analyticsId="user-profile-identity"
          analyticsCategory="user-profile"
          className={CHIP_CLASSES}
        >
          {content}
        </ExternalLink>
      ) : (
        <span className="inline-flex h-8 items-center gap-2 rounded-md border border-border px-3 font-medium text-sm">
          {content}
        </span>
      )}
    </Tooltip>
  );
}

function identityLabel({ handle, display_name }: Pick<LinkedIdentity, "handle" | "display_name">): string {
  const name = handle || display_name;
  return name.startsWith("@") ? name : `@${name}`;
}
