/*
 * Lays out the parts of one connection that its surroundings have already worked out: notices
 * first, then a QR code, the account and the collapsed technical details. Each of them is left out
 * when there is nothing for it.
 */
import type { Connection } from "@/api/types";
import { DetailSection } from "@/client/connections/detail-page/detail-section";
import type { ConnectionDialogParts } from "@/client/connections/dialog/connection-dialog-body";
import { McpTechnicalDetails } from "@/client/connections/dialog/connector/mcp-technical-details";
import { CardList } from "@/client/kit/basics/card";
import { Collapsible, CollapsiblePanel, CollapsibleTrigger } from "@/client/kit/basics/collapsible";
import { getConnectionMcpServer } from "@/client/things/connection/connection";
import { ConnectorAccountRow } from "./connector-account-row";

interface ConnectorAccountBodyProps {
  readonly row: Connection;
  /**
   * Set where the account needs a section of its own, as on a page with a single account. Left out
   * where the caller already draws a section around this body, which would otherwise be nested.
   */
  readonly parts: ConnectionDialogParts;
  /** For an account that has no section of its own yet. */
  readonly accountTitle?: string;
  readonly setUpByLabel?: string | undefined;
}

/** One connection: what must be done about it, its account and its technical details. */
export function ConnectorAccountBody({ row, parts, accountTitle, setUpByLabel }: ConnectorAccountBodyProps) {
  const { notices, qrCode, accountActions } = parts;
  const server = getConnectionMcpServer(row);
  // False while the connection isn't connected, which drops the title together with the row, so no
  // empty section is left behind.
  const account = row.connected && (
    <CardList>
      <ConnectorAccountRow row={row} actions={accountActions} setUpByLabel={setUpByLabel} />
    </CardList>
  );
  return (
    <>
      {notices}
      {qrCode && <div className="flex justify-center">{qrCode}</div>}
      {account && accountTitle ? <DetailSection title={accountTitle}>{account}</DetailSection> : account}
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
    </>
  );
}
