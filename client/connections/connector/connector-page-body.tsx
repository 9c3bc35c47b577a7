/*
 * Lays out the page of a connector from rows that are already sorted into the primary one, the
 * user's own and those shared by others. There are two layouts: a lone account merges with the
 * page, its state and actions moving into the header, while several accounts or shared connections
 * get sections of their own. Accounts go through ConnectorAccountScope, which supplies the actions
 * and the parts that ConnectorAccountBody draws. All users are loaded at the top and handed down
 * as a map, so the header and the sections look people up without asking again.
 */
import { type ReactNode, useId } from "react";
import type { Connection, User } from "@/api/types";
import { ConnectionStatusMark } from "@/client/connections/detail-page/connection-status-mark";
import { DetailFact, DetailPageFrame, DetailPageHeader } from "@/client/connections/detail-page/detail-page";
import { DetailSection } from "@/client/connections/detail-page/detail-section";
import { ConnectionDialogBody } from "@/client/connections/dialog/connection-dialog-body";
import { ConnectorDescription } from "@/client/connections/dialog/connector/connector-description";
import { countPeople } from "@/client/connections/sharing/model/share-grantees";
import { ConnectionUsersAvatar } from "@/client/connections/sharing/received/connection-users-avatar";
import { userDisplayName } from "@/client/core/format/people";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { useUsersByIds } from "@/client/core/queries/users";
import { Badge } from "@/client/kit/basics/badge";
import { CardList } from "@/client/kit/basics/card";
import { UserPill } from "@/client/kit/people/user-pill";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import {
  getConnectionSetupUserId,
  getConnectorBuiltBy,
  getConnectorTypeLabel,
  getReauthorizeText,
  isConnectionSharedWithOrg,
} from "@/client/things/connection/connection";
import { ConnectorAccountBody } from "./connector-account-body";
import { ConnectorAccountScope } from "./connector-account-scope";
import type { ConnectorRows } from "./connector-rows";

type UsersById = ReadonlyMap<string, User>;

/** What a connector is, the user's accounts of it, and those that others share with them. */
export function ConnectorPageBody({ rows }: { readonly rows: ConnectorRows }) {
  const { primary, own, shared } = rows;
  const usedBy = primary.connected_user_ids ?? [];
  // Asks for the users of the connector and for whoever set up the own accounts. An id left out
  // here can't be found by ownerOf further down. Rows without such a person add nothing, as the
  // empty array disappears in flatMap.
  const { usersById } = useUsersByIds([
    ...usedBy,
    ...own.flatMap((row) => getConnectionSetupUserId(row) ?? []),
  ]);
  const titleId = useId();
  // What the header needs in both layouts; the account and its actions are added only in the
  // first.
  const header = { connector: primary, titleId, usersById };

  const [account, ...others] = own;
  // Exactly one own account and nothing shared. The scope then has to enclose the entire frame,
  // because the header outside the account's body needs the actions too.
  if (account && others.length === 0 && shared.length === 0) {
    return (
      <ConnectorAccountScope key={account.id} row={account}>
        {(parts) => (
          <DetailPageFrame labelledBy={titleId}>
            <ConnectorHeader {...header} account={account} actions={parts.actions} />
            <ConnectorAccountBody row={account} parts={parts} accountTitle="Account" />
          </DetailPageFrame>
        )}
      </ConnectorAccountScope>
    );
  }
  // With several rows, or none of the user's own, the header speaks for the connector alone,
  // without a state or actions. A single own account beside shared ones is titled "Your account",
  // while two or more go by their names.
  return (
    <DetailPageFrame>
      <ConnectorHeader {...header} />
      {own.map((row) => (
        <OwnAccountSection
          key={row.id}
          row={row}
          title={own.length > 1 ? row.name : "Your account"}
          isPrimary={row === primary}
          usersById={usersById}
        />
      ))}
      {shared.length > 0 && (
        <DetailSection
          title="Shared connections"
          count={shared.length}
          description="Connections others in your organization shared with you. You use them with their credentials, within the access they set."
        >
          <CardList>
            {shared.map((row) => (
              <SharedConnectionSection key={row.id} row={row} />
            ))}
          </CardList>
        </DetailSection>
      )}
    </DetailPageFrame>
  );
}

interface ConnectorHeaderProps {
  readonly connector: Connection;
  readonly titleId: string;
  readonly usersById: UsersById;
  /** The only one, if there is only one: its state and what can be done with it stand beside the connector's name. */
  readonly account?: Connection;
  /**
   * Comes from the scope of the single account, so it is given together with `account` or not at
   * all.
   */
  readonly actions?: ReactNode;
}

/**
 * The connector supplies the name, logo and facts, while the status comes from the account. The
 * reason to reconnect is passed on only if the account must be authorised again.
 */
function ConnectorHeader({ connector, titleId, usersById, account, actions }: ConnectorHeaderProps) {
  const builtBy = getConnectorBuiltBy(connector);
  const usedBy = connector.connected_user_ids ?? [];
  // Stays undefined without an account, so "Set up by" appears here only on the page of a lone
  // account. Otherwise the sections name the person.
  const owner = account && ownerOf(account, usersById);
  return (
    <DetailPageHeader
      titleId={titleId}
      logo={<ConnectionLogo connection={connector} fallbackUrl={mcpLogoUrl} className="size-6" />}
      title={connector.name}
      status={
        account && (
          <ConnectionStatusMark
            connected={account.connected}
            reconnectDescription={account.should_reauthorize ? getReauthorizeText(account) : null}
          />
        )
      }
      actions={actions}
      description={<ConnectorDescription connector={connector} />}
      facts={
        <>
          {builtBy && <DetailFact label="Built by">{builtBy}</DetailFact>}
          <DetailFact label="Type">{getConnectorTypeLabel(connector)}</DetailFact>
          {owner && (
            <DetailFact label="Set up by">
              <UserPill user={owner} />
            </DetailFact>
          )}
          {usedBy.length > 0 && (
            <DetailFact label="Used by">
              <ConnectionUsersAvatar userIds={usedBy} usersById={usersById} className="-space-x-1" />
              {countPeople(usedBy.length)}
            </DetailFact>
          )}
        </>
      }
    />
  );
}

interface OwnAccountSectionProps {
  readonly row: Connection;
  readonly title: string;
  /** Whether the page's header tells about this very row. */
  readonly isPrimary: boolean;
  readonly usersById: UsersById;
}

/**
 * Draws one of several own accounts. The caller finds the primary row by identity, so `own` must
 * hold the same object and not a copy of it. That row gets no badge for being shared with the
 * organisation.
 */
function OwnAccountSection({ row, title, isPrimary, usersById }: OwnAccountSectionProps) {
  const owner = ownerOf(row, usersById);
  // Appears in one place only: in the account's row once it is connected, and before that as the
  // description of the section, since ConnectorAccountBody draws no row for an account that isn't
  // connected.
  const setUpByLabel = owner && `Set up by ${userDisplayName(owner)}`;
  return (
    <ConnectorAccountScope row={row}>
      {(parts) => (
        <DetailSection
          title={title}
          label={row.name}
          badge={
            !isPrimary &&
            isConnectionSharedWithOrg(row) && (
              <Badge variant="outline" size="sm">
                Shared with org
              </Badge>
            )
          }
          description={!row.connected && setUpByLabel}
          actions={parts.actions}
        >
          <ConnectorAccountBody row={row} parts={parts} setUpByLabel={setUpByLabel} />
        </DetailSection>
      )}
    </ConnectorAccountScope>
  );
}

/**
 * Shows the body of the connection dialog as it is. No handler for sharing is passed, since the
 * connection belongs to someone else.
 */
function SharedConnectionSection({ row }: { readonly row: Connection }) {
  return (
    <div className="py-3">
      <ConnectionDialogBody connection={row}>{({ body }) => body}</ConnectionDialogBody>
    </div>
  );
}

/**
 * Gives undefined when the person isn't in the map, so callers must be able to do without a name.
 * Both leave out the wording about who set the account up.
 */
function ownerOf(row: Connection, usersById: UsersById): User | undefined {
  return usersById.get(getConnectionSetupUserId(row) ?? "");
}
