/*
 * Presents a share from the receiving side: who lends the connection, whether it can be used now,
 * a button to add or remove it and the access it grants. The flags on the share choose the texts
 * and decide whether there is a button. Adding and removing go through setShareInstalled, after
 * which the user's share queries are invalidated so that the view can follow the new state.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { ReceivedConnectionShare } from "@/api/types";
import { invalidateUserShareQueries } from "@/client/connections/sharing/model/connection-share-queries";
import { setShareInstalled } from "@/client/connections/sharing/model/share-installation";
import {
  getShareAccessLabel,
  getShareResourceRows,
} from "@/client/connections/sharing/model/share-restriction";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { UserPill } from "@/client/kit/people/user-pill";

interface ReceivedShareViewProps {
  readonly share: ReceivedConnectionShare;
  /** Called when somebody follows a link out of the dialog around the view. */
  readonly onNavigateAway?: () => void;
}

/** A connection that somebody else shares with the signed-in person. */
export function ReceivedShareView({ share, onNavigateAway }: ReceivedShareViewProps) {
  const owner = userDisplayName(share.owner);
  // A share that was withdrawn shows a warning in place of the state text; one that is granted but
  // unavailable shows both the state text and a warning. The button depends on other flags: an
  // installed share keeps it after being withdrawn, so it can still be removed.
  return (
    <div className="flex min-w-0 flex-col items-start gap-3 text-sm">
      <div className="flex min-w-0 max-w-full items-center gap-1.5">
        <span className="shrink-0 text-secondary-foreground">Shared by</span>
        <UserPill user={share.owner} onClick={onNavigateAway} />
      </div>
      {share.granted ? (
        <p className="text-pretty text-secondary-foreground text-xs">{stateText(share, owner)}</p>
      ) : (
        <Warning>
          This is no longer shared with you, so you can't use it. It works again if {owner} shares it with you
          again, or you can remove it.
        </Warning>
      )}
      {share.granted && !share.available && (
        <Warning>{owner} needs to reconnect it before it can be used.</Warning>
      )}
      {(share.installable || share.installed) && <InstallButton share={share} />}
      <ShareFacts share={share} />
    </div>
  );
}

/**
 * Expects a granted share, as the caller checks that first.
 */
function stateText({ installed, enabled, name }: ReceivedConnectionShare, owner: string): string {
  // Comes before the check for enabled, so somebody who already has the share isn't told that they
  // can't add it.
  if (installed) return `You use it with ${owner}'s credentials, within the access below.`;
  if (enabled) return `Add it to use it with ${owner}'s credentials, within the access below.`;
  return `Your organization has disabled ${name}, so you can't add it.`;
}

function Warning({ children }: { readonly children: React.ReactNode }) {
  return (
    <Alert variant="warning">
      <Icon name="IconTriangleExclamation" />
      <AlertDescription className="block">{children}</AlertDescription>
    </Alert>
  );
}

/**
 * One button for both directions: the installed flag picks its text, its look and the request it
 * sends.
 */
function InstallButton({ share }: Pick<ReceivedShareViewProps, "share">) {
  const cache = useQueryClient();
  const { user } = useSession();
  const [isBusy, setIsBusy] = useState(false);
  const { installed } = share;
  const toggle = async () => {
    // The request needs the id of the signed-in person, so without one a click does nothing.
    if (!user) return;
    setIsBusy(true);
    await setShareInstalled(share.id, user.id, !installed);
    // Reached after a failed request too, since setShareInstalled reports errors itself. Waiting
    // here keeps the button locked until the invalidation is through, so that it doesn't offer the
    // old action again too early.
    await invalidateUserShareQueries(cache);
    setIsBusy(false);
  };
  return (
    <Button
      variant={installed ? "secondary" : "primary"}
      size="sm"
      disabled={isBusy}
      focusableWhenDisabled
      analyticsId={installed ? "connection-share-remove" : "connection-share-add"}
      analyticsCategory="connection-sharing"
      onClick={() => void toggle()}
    >
      {installed ? "Remove" : "Add"}
    </Button>
  );
}

/**
 * Lists the terms of the share. The access row falls back to the policy's default when the policy
 * doesn't name the system, and in that case there are no resource rows.
 */
function ShareFacts({ share }: Pick<ReceivedShareViewProps, "share">) {
  const { label, policy, restriction_system_key: systemKey, tool_names: toolNames } = share;
  // An empty list of tools still gets its row, with a 0, because an empty array is truthy; the row
  // is left out when there is no list. An empty label is left out like a missing one.
  return (
    <DetailList className="w-full [&_dt]:w-32!">
      {label && <DetailRow label="Share">{label}</DetailRow>}
      <DetailRow label="Access restrictions">{getShareAccessLabel(policy, systemKey)}</DetailRow>
      {getShareResourceRows(policy, systemKey).map((row) => (
        <DetailRow key={row.key} label={row.label}>
          {row.access}
        </DetailRow>
      ))}
      {toolNames && <DetailRow label="Tools allowed">{toolNames.length}</DetailRow>}
    </DetailList>
  );
}
