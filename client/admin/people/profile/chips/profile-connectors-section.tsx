import type { Connection } from "@/api/types";
import { ConnectionLogo } from "@/client/connections/cards/connection-logo";
import { useApiQuery } from "@/client/core/api/queries";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { AppLink } from "@/client/kit/basics/app-link";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ProfileChipSection } from "./profile-chip-section";

/** The outside services that somebody has connected. */
export function ProfileConnectorsSection({ userId }: { readonly userId: string }) {
  const query = useApiQuery("get", "/users/{user_id}/connections", { params: { path: { user_id: userId } } });
  return (
    <ProfileChipSection
      title="Connectors"
      emptyText="No connected connectors."
      errorCategory="user-profile-connections-error-state"
      query={query}
      chips={
        query.data &&
        (query.data.data ?? []).map((connection) => (
          <ProfileConnectorChip key={connection.id || connection.name} connection={connection} />
        ))
      }
    />
  );
}

/** Leads to the same connector among the viewer's own. */
function ProfileConnectorChip({ connection }: { readonly connection: Connection }) {
  const { name } = connection;
  return (
    <Tooltip content={name}>
      <AppLink
        unstyled
        to="/settings/account/connections"
        search={{ query: name }}
        aria-label={name}
        analyticsId="user-profile-connector"
        analyticsCategory="user-profile"
        className={buttonVariants({ variant: "outline", size: "iconSm" })}
      >
        <ConnectionLogo connection={connection} fallbackUrl={mcpLogoUrl} className="size-4" />
      </AppLink>
    </Tooltip>
  );
}
