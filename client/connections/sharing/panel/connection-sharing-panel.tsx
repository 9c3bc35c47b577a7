/*
 * Lists the shares of a connection, each with its own editor, and offers a button to create more.
 * The shares and the key of the restricted system come from one query, the description of that
 * system from another, and each editor gets both joined by the key. Edits made below come back
 * through onChanged, which invalidates the share queries so that the list is loaded again.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import {
  connectionSharesQuery,
  invalidateConnectionShareQueries,
  useCreateConnectionShare,
} from "@/client/connections/sharing/model/connection-share-queries";
import {
  disabledReasonOf,
  type ShareableConnection,
} from "@/client/connections/sharing/model/shareable-connection";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { useRestrictionsSchema } from "@/client/things/restriction/editors/use-restrictions-schema";
import { ConnectionShareEditor } from "./connection-share-editor";

interface ConnectionSharingPanelProps {
  readonly connection: ShareableConnection;
  /** Called when somebody follows a link out of the dialog around the panel. */
  readonly onNavigateAway: () => void;
}

/** With whom the owner of a connection shares it, and what they may do with it. */
export function ConnectionSharingPanel({ connection, onNavigateAway }: ConnectionSharingPanelProps) {
  const cache = useQueryClient();
  const list = useQuery(connectionSharesQuery(connection.id)).data?.data;
  // Undefined until the schema is there. The editors learn this through schemaLoaded, because a
  // system that isn't found would otherwise look the same as one that is still loading.
  const schema = useRestrictionsSchema().data?.data;
  const { create, isCreating } = useCreateConnectionShare(connection.id);
  // One reason serves the whole panel: it hides the button for new shares and tells each editor
  // not to widen its share.
  const disabledReason = disabledReasonOf(connection);
  // Also false while the list is loading. What is meant for an empty list must therefore check
  // that there is a list too, or it would flash up first.
  const hasShares = (list?.shares.length ?? 0) > 0;

  // Before the list arrives there are just the introduction and the notice. An enabled connection
  // without shares then gets a sentence and a "Share" button; a disabled one gets the sentence
  // alone. The explanation of a disabled connection needs shares, since it speaks of what can
  // still be done with them. The share's id as key ties each editor, with its queue of edits, to
  // one share while the list around it changes.
  return (
    <div className="flex min-w-0 flex-col gap-4 text-sm">
      <p className="text-pretty text-secondary-foreground">
        Share this connection with team members, letting them use it with your credentials, within the access
        restrictions you set.
      </p>
      <Alert variant="warning">
        <Icon name="IconTriangleExclamation" />
        <AlertDescription>Changes can't be proposed through a shared connection yet.</AlertDescription>
      </Alert>
      {list && !hasShares && <p>This connection isn't shared.</p>}
      {disabledReason && hasShares && (
        <p className="text-pretty">
          {disabledReason} You can remove people or stop sharing, but not share it further.
        </p>
      )}
      {hasShares && (
        <div className="flex flex-col divide-y divide-border *:py-5 *:first:pt-1 *:last:pb-0">
          {list?.shares.map((share) => (
            <ConnectionShareEditor
              key={share.id}
              share={share}
              disabledReason={disabledReason}
              systemKey={list.restriction_system_key}
              system={schema?.systems.find(({ key }) => key === list.restriction_system_key)}
              schemaLoaded={schema !== undefined}
              onChanged={() => invalidateConnectionShareQueries(cache, connection.id)}
              onNavigateAway={onNavigateAway}
            />
          ))}
        </div>
      )}
      {list && !disabledReason && (
        <Button
          variant="secondary"
          size="sm"
          className="self-start"
          disabled={isCreating}
          analyticsId="connection-share-create"
          analyticsCategory="connection-sharing"
          onClick={() => void create()}
        >
          {hasShares ? "Add another share" : "Share"}
        </Button>
      )}
    </div>
  );
}
