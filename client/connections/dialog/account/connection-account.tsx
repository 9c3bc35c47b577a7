/*
 * Shows the account behind a connection in one of two forms. Native connections get a labelled
 * list of details, and others a single line with the account's label and, where known, the time of
 * connecting. Either form renders nothing when the service gave too little to tell.
 */
import type { Connection } from "@/api/types";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { getConnectionAccountFields } from "@/client/things/connection/connection";
import { ConnectionLinkValue } from "./connection-link-value";
import { ConnectionTime } from "./connection-time";

/** As whom the person is connected, as far as the outside service tells. */
export function ConnectionAccount({ connection }: { readonly connection: Connection }) {
  const { connected, connected_account_label: label, connected_at: time, data } = connection;
  if (!connected) return null;
  // Decided before the label is looked at, because the list draws on other fields and can be shown
  // for a connection without a label.
  if (data?.type === "native") return <ConnectionAccountDetails connection={connection} />;
  // The time is never shown alone: without a label there is no line for it to follow.
  if (!label) return null;
  return (
    <p className="text-secondary-foreground text-sm wrap-anywhere">
      {label}
      {time && (
        <>
          , <ConnectionTime time={time} />
        </>
      )}
    </p>
  );
}

function ConnectionAccountDetails({ connection }: { readonly connection: Connection }) {
  // Renamed because the account has a `name` of its own. This one is the connector's and goes only
  // into the analytics ids.
  const { name: connector, connected_at: time, data } = connection;
  const { account, name, email } = getConnectionAccountFields(connection);
  // Data of another type yields an empty object, so both values are simply undefined.
  const { user, workspace } = data?.type === "native" ? data : {};
  // An account or a workspace is needed for the list to appear. A name, an email or a time alone
  // shows nothing, while a workspace alone gives its own row, plus the time if there is one.
  if (!account && !workspace) return null;
  return (
    <section aria-label="Connection details">
      <DetailList>
        {account && (
          <DetailRow label="Account">
            <ConnectionLinkValue
              value={account}
              url={user?.url}
              analyticsId={`connection-account-external-link-${connector}`}
            />
          </DetailRow>
        )}
        {name && <DetailRow label="Name">{name}</DetailRow>}
        {email && <DetailRow label="Email">{email}</DetailRow>}
        {workspace && (
          <DetailRow label="Workspace">
            <ConnectionLinkValue
              value={workspace.name}
              url={workspace.url}
              analyticsId={`connection-workspace-external-link-${connector}`}
            />
          </DetailRow>
        )}
        {time && (
          <DetailRow label="Connected at">
            <ConnectionTime time={time} />
          </DetailRow>
        )}
      </DetailList>
    </section>
  );
}
