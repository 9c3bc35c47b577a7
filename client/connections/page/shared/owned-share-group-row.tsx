/*
 * Shows all of a user's shares of one connection as a single card. Title and subtitle are worked
 * out from the whole group, while name, logo and owner are read from its first share. A press
 * opens the connection's dialog, provided that the parent found the connection.
 */
import { useState } from "react";
import type { Connection } from "@/api/types";
import { ConnectionDialog } from "@/client/connections/dialog/connection-dialog";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { ConnectionLogo, ConnectionLogoWithOwner } from "@/client/things/connection/cards/connection-logo";
import {
  ConnectorCard,
  CoverButton,
  sharedConnectionHighlight,
} from "@/client/things/connection/cards/connector-card";
import { describeShareGroup, type ShareGroup, shareGroupTitle } from "./share-groups";

interface OwnedShareGroupRowProps {
  readonly shares: ShareGroup;
  /** The user's own; without it the row only tells. */
  readonly connection: Connection | undefined;
}

/** A connection that the user shares, with the way to its dialog. */
export function OwnedShareGroupRow({ shares, connection }: OwnedShareGroupRowProps) {
  // The dialog is mounted only while this is true, so closing it also discards whatever state it
  // held.
  const [isOpen, setIsOpen] = useState(false);
  // Safe to destructure because a ShareGroup has at least one share. groupShares collects them by
  // connection_id, so the first can speak for the others.
  const [{ name, logo_url, owner }] = shares;
  return (
    <>
      <ConnectorCard
        cover={connection && <CoverButton label={name} onClick={() => setIsOpen(true)} />}
        logo={
          <ConnectionLogoWithOwner
            logo={<ConnectionLogo connection={{ logo_url }} fallbackUrl={mcpLogoUrl} className="size-7" />}
            owner={owner}
          />
        }
        title={<span className="truncate">{shareGroupTitle(shares)}</span>}
        subtitle={describeShareGroup(shares)}
        className={sharedConnectionHighlight}
      />
      {connection && isOpen && <ConnectionDialog connection={connection} open onOpenChange={setIsOpen} />}
    </>
  );
}
