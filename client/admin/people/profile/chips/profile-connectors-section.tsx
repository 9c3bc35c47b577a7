/*
 * Shows the connectors of one user as a row of logo chips on the profile. The connections are
 * fetched by user id and turned into chips, and ProfileChipSection handles loading, failure and
 * emptiness. For a bot, an admin may also get a button that opens the dialog for managing its
 * connectors.
 */
import { useState } from "react";
import type { Connection, User } from "@/api/types";
import { BotConnectorsDialog } from "@/client/bots/bot-connectors-dialog";
import { botDisplayName } from "@/client/bots/bot-display-name";
import { useApiQuery } from "@/client/core/api/queries";
import { useUserFeatures } from "@/client/core/features/features-store";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import type { ProfileViewer } from "../profile-viewer";
import { ProfileChipSection } from "./profile-chip-section";

interface ProfileConnectorsSectionProps {
  readonly user: User;
  readonly viewer: ProfileViewer;
}

/** The outside services that somebody has connected. */
export function ProfileConnectorsSection({ user, viewer }: ProfileConnectorsSectionProps) {
  // The user's id is part of the request's path, so another profile means another query.
  const query = useApiQuery("get", "/users/{user_id}/connections", {
    params: { path: { user_id: user.id } },
  });
  // Features may still be undefined; comparing with true counts that as off, so the button stays
  // hidden until the feature is known to be on.
  const hasSharing = useUserFeatures()?.connection_sharing === true;
  // Without data the chips are undefined, which leaves the section to show its spinner or error.
  // An answer that lacks its list becomes an empty array and so shows the empty text. A connection
  // with an empty id takes its name as key. The action needs all three: an admin looking, a bot's
  // profile and the sharing feature; otherwise it is false, which React draws as nothing.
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
      action={viewer.isAdmin && user.type === "bot" && hasSharing && <ManageConnectorsButton bot={user} />}
    />
  );
}

function ManageConnectorsButton({ bot }: { readonly bot: User }) {
  const [isOpen, setIsOpen] = useState(false);
  // The dialog is mounted only while open, so what it holds inside starts anew each time. It
  // closes itself by passing false to setIsOpen, which also unmounts it.
  return (
    <>
      <Button
        variant="outline"
        size="xs"
        analyticsId="manage-bot-connectors"
        analyticsCategory="user-profile"
        onClick={() => setIsOpen(true)}
      >
        Manage connectors...
      </Button>
      {isOpen && (
        <BotConnectorsDialog botId={bot.id} botName={botDisplayName(bot)} open onOpenChange={setIsOpen} />
      )}
    </>
  );
}

/** Leads to the same connector among the viewer's own. */
function ProfileConnectorChip({ connection }: { readonly connection: Connection }) {
  const { name } = connection;
  // The chip shows only a logo, so the name is given twice: as a tooltip for the eye and as a
  // label for screen readers. The same name goes into the search of the connections page, which is
  // how the link points at this connector there.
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
