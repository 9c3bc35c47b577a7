/*
 * Lists the connection shares that a bot can use or already uses, with a switch on each row to
 * turn one on or off for that bot. The list query supplies the rows, and a row writes its change
 * to the service and then invalidates the cached queries. The switch shows `installed` from the
 * query data, so it moves once the list has been read again, not at the click. `onNavigateAway` is
 * handed down through the row to the owner's pill, where a click calls it.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { ReceivedConnectionShare } from "@/api/types";
import { invalidateUserShareQueries } from "@/client/connections/sharing/model/connection-share-queries";
import { setShareInstalled } from "@/client/connections/sharing/model/share-installation";
import { getShareAccessLabel } from "@/client/connections/sharing/model/share-restriction";
import { useApiQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { userDisplayName } from "@/client/core/format/people";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { CardList } from "@/client/kit/basics/card";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Switch } from "@/client/kit/forms/switch";
import { UserPill } from "@/client/kit/people/user-pill";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";

interface BotSharedConnectionsListProps {
  readonly botId: string;
  /** Called when somebody follows a link out of the dialog around the list. */
  readonly onNavigateAway: () => void;
}

/** What people share with a bot. Bots can't add that themselves: admins do it for them. */
export function BotSharedConnectionsList({ botId, onNavigateAway }: BotSharedConnectionsListProps) {
  // The bot's id goes in as `user_id`: shares are read through the same path as a person's.
  const params = { path: { user_id: botId } };
  const { data, error, isFetching, refetch } = useApiQuery("get", "/users/{user_id}/connection_shares", {
    params,
  });
  // An error takes over only while there is nothing to show. If a later read fails, the list from
  // the earlier one stays in view.
  if (!data && error) {
    return (
      <ErrorState
        title="Failed to load shared connections"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="bot-share-installs-error-state"
      />
    );
  }
  if (!data) {
    return (
      <div className="flex h-20 items-center justify-center transition-opacity delay-300 starting:opacity-0">
        <Spinner size="sm" />
      </div>
    );
  }
  // A share that can no longer be installed but still is stays listed, so it can be switched off:
  // `installable: false, installed: true` passes, while false for both is left out. The empty text
  // below therefore also shows when shares exist but none passes.
  const shares = data.data.filter(({ installable, installed }) => installable || installed);
  if (shares.length === 0) {
    return (
      <p className="text-pretty py-4 text-secondary-foreground text-sm">
        Nothing is shared with this bot yet. Connections shared with everyone or with the bot show up here.
      </p>
    );
  }
  return (
    <CardList className="shrink-0">
      {shares.map((share) => (
        <BotShareRow key={share.id} botId={botId} share={share} onNavigateAway={onNavigateAway} />
      ))}
    </CardList>
  );
}

interface BotShareRowProps extends BotSharedConnectionsListProps {
  readonly share: ReceivedConnectionShare;
}

function BotShareRow({ botId, share, onNavigateAway }: BotShareRowProps) {
  const cache = useQueryClient();
  // Held per row, so saving one share leaves the other switches usable.
  const [isSaving, setIsSaving] = useState(false);
  const { id, name, label, owner, installed } = share;
  // The order matters: the write has to be done before the queries are invalidated, or they could
  // read the old state back. The switch is disabled from the first step to the last, which keeps a
  // second change to this share from starting in between.
  const setInstalled = async (isInstalled: boolean) => {
    setIsSaving(true);
    await setShareInstalled(id, botId, isInstalled);
    // The bot's own connections are a separate query that depends on what is installed, so both
    // have to be read again. Waiting for the two keeps the switch disabled until the refreshed
    // `installed` can arrive.
    await Promise.all([
      invalidateUserShareQueries(cache),
      cache.invalidateQueries({
        queryKey: apiQueryKey("get", "/users/{user_id}/connections", {
          params: { path: { user_id: botId } },
        }),
      }),
    ]);
    setIsSaving(false);
  };
  return (
    <div className="flex items-center gap-3 py-2.5">
      <IconTile>
        <ConnectionLogo connection={share} fallbackUrl={mcpLogoUrl} className="size-4.5" />
      </IconTile>
      <div className="flex min-w-0 flex-1 flex-col gap-0.5">
        <div className="truncate font-medium">{label ? `${name} · ${label}` : name}</div>
        <ShareState share={share} onNavigateAway={onNavigateAway} />
      </div>
      <Switch
        checked={installed}
        disabled={isSaving}
        aria-label={`Use ${name} shared by ${userDisplayName(owner)}`}
        analyticsId="bot-share-install-switch"
        analyticsCategory="connection-sharing"
        onCheckedChange={(isInstalled) => void setInstalled(isInstalled)}
      />
    </div>
  );
}

/**
 * Tells under the name why a share may not work. A share that is no longer granted gets the
 * warning alone; otherwise the access label comes first, and the notes on reconnecting and on
 * being disabled can both follow it.
 */
function ShareState({ share, onNavigateAway }: Pick<BotShareRowProps, "share" | "onNavigateAway">) {
  const { owner, granted, available, enabled, policy, restriction_system_key: systemKey } = share;
  if (!granted) {
    return (
      <div className="text-warning-subtle-foreground text-xs">
        No longer shared with this bot, so it can't use it
      </div>
    );
  }
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-x-1 text-secondary-foreground text-xs">
      Shared by <UserPill user={owner} onClick={onNavigateAway} />
      <span>
        · {getShareAccessLabel(policy, systemKey)}
        {!available && " · Needs reconnecting"}
        {!enabled && " · Disabled by your organization"}
      </span>
    </div>
  );
}
