/*
 * Edits one share in place: its name, its restriction, its grantees and whether it exists at all.
 * The fields don't send requests themselves but pass their changes to the edit function of
 * useShareEdits, which returns the share with those changes already in it. Deleting the share and
 * adding it for a bot go around that queue and have requests of their own. A disabled connection
 * locks the restriction and leaves the grantee list open for removals.
 */
import { useState } from "react";
import type { ConnectionShare, RestrictionSystemSchema } from "@/api/types";
import { SHARE_PERMISSION_LEVELS, toShareGrantees } from "@/client/connections/sharing/model/share-grantees";
import { useApiMutation } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { ShareGrantsContent } from "@/client/things/sharing/grants/share-grants-content";
import type { GrantChange } from "@/client/things/sharing/model/grant-requests";
import { BotShareInstallToggle } from "./bot-share-install-toggle";
import { ShareInstallers } from "./share-installers";
import { ShareLabelField } from "./share-label-field";
import { ShareRestriction } from "./share-restriction-row";
import { useShareEdits } from "./use-share-edits";

interface ConnectionShareEditorProps {
  readonly share: ConnectionShare;
  /** Why the share can't be widened; null when it can. */
  readonly disabledReason: string | null;
  /** What the connection's access is about. */
  readonly systemKey: string;
  /** Nothing while the schema loads, or when it has no such system. */
  readonly system: RestrictionSystemSchema | undefined;
  /**
   * Tells apart the two reasons for a missing system. While this is false the restriction is
   * locked with a loading text; once it is true, a missing system makes the row use its fallback.
   */
  readonly schemaLoaded: boolean;
  readonly onChanged: () => Promise<void>;
  readonly onNavigateAway: () => void;
}

/** One share of a connection: its name, what it allows and to whom. */
export function ConnectionShareEditor({
  share: listedShare,
  disabledReason,
  systemKey,
  system,
  schemaLoaded,
  onChanged,
  onNavigateAway,
}: ConnectionShareEditorProps) {
  // From here on, share is the queue's current state and not the listed one from the props. The
  // label, restriction and permissions beside it include unsaved edits, while share.policy and
  // share.installed_users don't.
  const { share, label, restriction, permissions, edit, settled } = useShareEdits({
    share: listedShare,
    systemKey,
    system,
    onSaved: onChanged,
  });
  const [isStopping, setIsStopping] = useState(false);
  // The callback for settling runs after success and failure alike, so the list is refreshed even
  // when the share turns out to be still there.
  const deletion = useApiMutation("delete", "/connection_shares/{share_id}", {
    onError: (error) => showErrorToast(error),
    onSettled: onChanged,
  });

  const stopSharing = async () => {
    // Set before the wait, so the button is already locked while earlier edits are still being
    // saved.
    setIsStopping(true);
    // An edit that came after the deletion would fail.
    await settled();
    // Unlocks the button after either outcome, so that stopping can be tried again when the
    // deletion has failed.
    deletion.mutate({ params: { path: { share_id: share.id } } }, { onSettled: () => setIsStopping(false) });
  };
  // Only the presence of a level counts, since a share has no levels of its own. Viewer for user 7
  // becomes an edit that adds that user and removes nobody; no level becomes one that removes the
  // user and adds nobody. A grantee of a kind that shares don't know makes toShareGrantees throw
  // before anything is queued.
  const changeGrant = ({ grantee, level }: GrantChange) => {
    const grantees = toShareGrantees([grantee]);
    edit({ kind: "grantees", add: level ? grantees : [], remove: level ? [] : grantees });
  };

  return (
    <section aria-label={label || "Connection share"} className="flex min-w-0 flex-col gap-4">
      <div className="flex items-center gap-2">
        <ShareLabelField label={label} onChange={(next) => edit({ kind: "label", label: next })} />
        <Button
          variant="secondary"
          size="sm"
          className="hover:bg-destructive-subtle hover:text-destructive-subtle-foreground"
          disabled={isStopping}
          analyticsId="connection-share-delete"
          analyticsCategory="connection-sharing"
          onClick={() => void stopSharing()}
        >
          Stop sharing
        </Button>
      </div>
      <ShareRestriction
        policy={share.policy}
        restriction={restriction}
        system={system}
        isFallback={schemaLoaded && !system}
        disabledReason={disabledReason ?? (schemaLoaded ? null : "Loading the connection's tools…")}
        onChange={(change) => edit({ kind: "restriction", change })}
      />
      <ShareGrantsContent
        permissions={permissions}
        levels={SHARE_PERMISSION_LEVELS}
        hideLevels
        defaultLevel="viewer"
        onGrantChange={changeGrant}
        entityLabel="connection"
        analyticsCategory="connection-sharing"
        listTitle="Shared with"
        listDescription="Users must add the shared connection to be able to use it. Admins can add it for bots."
        removeOnly={disabledReason !== null}
        onNavigateToUserProfile={onNavigateAway}
        userAction={(user) => (
          <BotShareInstallToggle
            share={share}
            grantee={user}
            disabledReason={disabledReason}
            onChanged={onChanged}
          />
        )}
      />
      <ShareInstallers users={share.installed_users ?? []} onNavigateAway={onNavigateAway} />
    </section>
  );
}
