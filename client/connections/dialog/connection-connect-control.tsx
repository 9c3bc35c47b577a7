/*
 * Offers the way to connect that fits the connector. `ConnectionConnectControl` asks for the
 * connector's kind and renders a text for a disabled one, a link to the outside address for
 * "details", or a button that opens a setup form for the rest. The link reports each press to
 * `useConnectTracking`, whereas the forms get just the connection and their trigger.
 */
import type { ReactElement } from "react";
import type { Connection } from "@/api/types";
import { CustomMcpServerDialog } from "@/client/connections/mcp/custom-mcp-server-dialog";
import { DatadogMcpDialog } from "@/client/connections/mcp/datadog-mcp-dialog";
import { ApiKeyConnectDialog } from "@/client/connections/setup/api-key-connect-dialog";
import { checkedLink } from "@/client/core/links/checked-link";
import { MIDDLE_BUTTON } from "@/client/core/ui/mouse-buttons";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import {
  getConnectionMcpServer,
  getConnectorKind,
  getDisabledText,
} from "@/client/things/connection/connection";
import { useConnectTracking } from "./use-connect-tracking";

interface ConnectionConnectControlProps {
  readonly connection: Connection;
  /** The connect address. */
  readonly href: string;
  /**
   * Whether the QR code is on show as well. The link then gets an arrow and no longer displays its
   * waiting state.
   */
  readonly showConnectQrCode: boolean;
  /**
   * Used only when there is no address to follow: pressing "Connect" then closes what surrounds
   * the control.
   */
  readonly requestClose?: (() => void) | undefined;
}

/** Begins to connect, in whichever way the connector takes. */
export function ConnectionConnectControl(props: ConnectionConnectControlProps) {
  const { connection } = props;
  // The two kinds without a form return early, which leaves exactly those that
  // `ConnectSetupDialog` accepts. A new kind must be handled here or there.
  const kind = getConnectorKind(connection);
  if (kind === "disabled") {
    return <p className="text-secondary-foreground text-sm">{getDisabledText(connection)}</p>;
  }
  if (kind === "details") return <ConnectLink {...props} />;
  // Has no click handler of its own, as it is handed to the dialog as the trigger that opens it.
  const trigger = (
    <Button size="sm" analyticsId={`connect-button-${connection.name}`} analyticsCategory="settings">
      Connect
    </Button>
  );
  return <ConnectSetupDialog kind={kind} connection={connection} trigger={trigger} />;
}

interface ConnectSetupDialogProps {
  readonly kind: "api_key" | "datadog_mcp" | "custom_mcp";
  readonly connection: Connection;
  readonly trigger: ReactElement;
}

/** The form of a connector that is connected by one, behind what opens it. */
export function ConnectSetupDialog({ kind, connection, trigger }: ConnectSetupDialogProps) {
  // Each kind has its own case and there is no fallback, so a kind added to the props needs a
  // dialog here.
  switch (kind) {
    case "api_key":
      return <ApiKeyConnectDialog connection={connection} trigger={trigger} />;
    case "datadog_mcp":
      return <DatadogMcpDialog connection={connection} trigger={trigger} />;
    case "custom_mcp":
      // Opens in create mode even when the connection already has a server, whose data then fills
      // the form. Null becomes undefined, so the form gets no data instead of an explicit null.
      return (
        <CustomMcpServerDialog
          mode="create"
          connection={connection}
          preFilledData={getConnectionMcpServer(connection) ?? undefined}
          trigger={trigger}
        />
      );
  }
}

function ConnectLink({ connection, href, showConnectQrCode, requestClose }: ConnectionConnectControlProps) {
  const { startTracking, isConnecting } = useConnectTracking(connection);
  const look = { variant: "primary", size: "sm", analyticsCategory: "settings" } as const;
  // An empty address, as `connectAddress` gives when there is none to follow, can't be a link.
  // With `requestClose` a button of the same look stands in its place, and without it nothing
  // does.
  if (!href) {
    return requestClose ? (
      <Button {...look} analyticsId={`connect-button-${connection.name}`} onClick={requestClose}>
        Connect
      </Button>
    ) : null;
  }
  // Tracking starts with the press while the browser follows the link. The spinner and `aria-busy`
  // are held back beside a QR code, which starts tracking as soon as it appears, without anyone
  // pressing the link.
  return (
    <ExternalLink
      {...checkedLink(href)}
      {...look}
      analyticsId={`connect-${connection.name}`}
      aria-busy={isConnecting && !showConnectQrCode}
      onClick={startTracking}
      // The middle button opens the address too.
      onAuxClick={({ button }) => button === MIDDLE_BUTTON && startTracking()}
    >
      {isConnecting && !showConnectQrCode && <Spinner className="text-current" />}
      Connect
      {showConnectQrCode && <Icon name="IconArrowUpRight" />}
    </ExternalLink>
  );
}
