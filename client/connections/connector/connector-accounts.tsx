/*
 * Shows a connector with its facts, then the user's own accounts and last the connections shared
 * by others. The rows come in as one list and are split by whether they have a share and an id.
 * Each own account keeps its own sharing dialog and technical details, while shared ones show just
 * the body that the connection dialog would. The people who use the connector are loaded once for
 * the facts at the top.
 */
import { useState } from "react";
import type { Connection } from "@/api/types";
import { ConnectionLogo } from "@/client/connections/cards/connection-logo";
import { ConnectionDialogBody } from "@/client/connections/dialog/connection-dialog-body";
import { ConnectorDescription } from "@/client/connections/dialog/connector/connector-description";
import { ConnectorFacts } from "@/client/connections/dialog/connector/connector-facts";
import { McpTechnicalDetails } from "@/client/connections/dialog/connector/mcp-technical-details";
import { getConnectionMcpServer } from "@/client/connections/model/connection";
import { countPeople } from "@/client/connections/sharing/model/share-grantees";
import { shareableConnectionId } from "@/client/connections/sharing/model/shareable-connection";
import { ConnectionSharingPanel } from "@/client/connections/sharing/panel/connection-sharing-panel";
import { ConnectionUsersAvatar } from "@/client/connections/sharing/received/connection-users-avatar";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { useUsersByIds } from "@/client/core/queries/users";
import { useSession } from "@/client/core/session/session";
import { CardList } from "@/client/kit/basics/card";
import { Collapsible, CollapsiblePanel, CollapsibleTrigger } from "@/client/kit/basics/collapsible";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { Dialog, DialogContent, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";

interface ConnectorAccountsProps {
  /** As it is offered. */
  readonly connector: Connection;
  /** It and all accounts of it, the user's own and others'. */
  readonly rows: readonly Connection[];
}

/** What a connector is, the user's accounts of it, and those that others share with them. */
export function ConnectorAccounts({ connector, rows }: ConnectorAccountsProps) {
  // An empty list when nobody is known to use the connector, which also hides the row about its
  // users.
  const userIds = connector.connected_user_ids ?? [];
  const { usersById } = useUsersByIds(userIds);
  // Anything without a share counts as the user's own, including the connector as it is merely
  // offered.
  const own = rows.filter(({ share }) => !share);
  // A row without an id is only an offer and not an account yet. Given an offer, accounts A and B
  // and a shared C, `own` has three rows, `accounts` has A and B, and `shared` has C. A and B are
  // then drawn under their names and the offer is not.
  const accounts = own.filter(({ id }) => id);
  const shared = rows.filter(({ share }) => share);
  // If there is no account, `own` is drawn instead, so a lone offer still appears, titled "Your
  // account". That title also serves a single account; from two on, names are needed to tell them
  // apart.
  return (
    <>
      <div className="flex flex-col gap-4">
        <h1 className="flex min-w-0 items-center gap-3 font-semibold text-xl">
          <ConnectionLogo connection={connector} fallbackUrl={mcpLogoUrl} className="size-8" />
          <span className="min-w-0 wrap-anywhere">{connector.name}</span>
        </h1>
        <ConnectorDescription connector={connector} />
        <DetailList>
          <ConnectorFacts connector={connector} />
          {userIds.length > 0 && (
            <DetailRow label="Used by">
              <ConnectionUsersAvatar userIds={userIds} usersById={usersById} className="-space-x-1" />
              {countPeople(userIds.length)}
            </DetailRow>
          )}
        </DetailList>
      </div>
      {/* Who has an account isn't offered the first one any more. */}
      {(accounts.length > 0 ? accounts : own).map((row) => (
        <OwnAccount key={row.id} row={row} title={accounts.length > 1 ? row.name : "Your account"} />
      ))}
      {shared.length > 0 && (
        <section aria-label="Shared connections" className="flex flex-col gap-2">
          <SectionHeader title="Shared connections" count={shared.length} />
          <p className="text-secondary-foreground text-sm">
            Connections others in your organization shared with you. You use them with their credentials,
            within the access they set.
          </p>
          <CardList>
            {shared.map((row) => (
              <div key={row.id} className="py-3">
                <ConnectionDialogBody connection={row}>{({ body }) => body}</ConnectionDialogBody>
              </div>
            ))}
          </CardList>
        </section>
      )}
    </>
  );
}

/**
 * The title is what is seen above the section. Its accessible label is the name of the row, so it
 * stays specific even where the title is the general one.
 */
interface OwnAccountProps {
  readonly row: Connection;
  readonly title: string;
}

/**
 * Draws the body that the connection dialog would show, unchanged, and adds the technical details
 * and the sharing dialog around it.
 */
function OwnAccount({ row, title }: OwnAccountProps) {
  const { user } = useSession();
  // Kept for each account, so opening the dialog of one leaves the others closed.
  const [isSharing, setIsSharing] = useState(false);
  // Depends on who is signed in. Without an id, the dialog isn't rendered; with one, the panel
  // works on a copy of the row under that id.
  const shareableId = shareableConnectionId(row, user?.id);
  // Connections without an MCP server have no technical details to unfold.
  const server = getConnectionMcpServer(row);
  return (
    <section aria-label={row.name} className="flex flex-col gap-3 border-border border-t pt-4">
      <SectionHeader title={title} />
      <ConnectionDialogBody connection={row} onShare={() => setIsSharing(true)}>
        {({ body }) => body}
      </ConnectionDialogBody>
      {server && (
        <Collapsible>
          <CollapsibleTrigger
            analyticsId="connector-page-technical-details"
            analyticsCategory="connector-page"
          >
            Technical details
          </CollapsibleTrigger>
          <CollapsiblePanel>
            <div className="pt-3">
              <McpTechnicalDetails mcpServer={server} />
            </div>
          </CollapsiblePanel>
        </Collapsible>
      )}
      {shareableId && (
        <Dialog open={isSharing} onOpenChange={(open) => setIsSharing(open)}>
          <DialogContent className="max-w-120">
            <DialogHeader>
              <DialogTitle className="wrap-anywhere">Share {row.name}</DialogTitle>
            </DialogHeader>
            <ConnectionSharingPanel
              connection={{ ...row, id: shareableId }}
              onNavigateAway={() => setIsSharing(false)}
            />
          </DialogContent>
        </Dialog>
      )}
    </section>
  );
}
