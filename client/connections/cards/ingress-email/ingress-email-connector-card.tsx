/*
 * Turns the email integration on when it isn't connected, and opens its dialog when it is. What a
 * press does hangs on the organization's `ingress_email` connection: enabling posts the request
 * and then has the connections read again, so the card changes through the fresh list and not
 * through a local flag.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { ConnectorCard, ConnectorCardMark, CoverButton } from "@/client/connections/cards/connector-card";
import { orgConnectionsQuery } from "@/client/connections/model/connection-queries";
import { useOrgIntegrationConnection } from "@/client/connections/model/use-integration-connection";
import { apiClient } from "@/client/core/api/api-client";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { IngressEmailDialog } from "./ingress-email-dialog";

const SUBTITLE = "Send or forward emails to Korvel to create canvases and take action.";

/** Opens the organization's address for mails, and shows it once it is open. */
export function IngressEmailConnectorCard() {
  const queryClient = useQueryClient();
  const { connection, isLoading, disconnectConnection } = useOrgIntegrationConnection("ingress_email");
  const [isEnabling, setIsEnabling] = useState(false);
  const [isOpen, setIsOpen] = useState(false);
  const isBusy = isEnabling || isLoading;

  const enable = async () => {
    setIsEnabling(true);
    try {
      const { error } = await apiClient.POST("/integrations/ingress-email/connect");
      // A refusal comes back as `error` instead of being thrown; throwing it here leads it to the
      // same toast as any other failure.
      if (error) throw error;
      // Waiting for the refetch keeps the card busy until the new list is there. Without
      // `throwOnError` a failed refetch would pass silently, and the card would go idle with no
      // word about it.
      await queryClient.invalidateQueries(orgConnectionsQuery, { throwOnError: true });
    } catch {
      // The person is told, and there is nothing else to be done about it.
      showErrorToast("Failed to enable ingress email. Please try again.");
    }
    // Reached after a failure as well, since the catch swallows the error; otherwise the card
    // would stay busy.
    setIsEnabling(false);
  };
  const press = () => {
    // The cover is marked `aria-busy` but not disabled, so this check is what stops a second
    // connect request.
    if (isBusy) return;
    if (connection) setIsOpen(true);
    else void enable();
  };

  return (
    <>
      <Tooltip content={SUBTITLE}>
        <ConnectorCard
          cover={<CoverButton label="Email" aria-busy={isBusy} onClick={press} />}
          logo={<Icon name="IconEmail2" size={24} className="text-icon-stroke" />}
          title="Email"
          subtitle={SUBTITLE}
        >
          <ConnectorCardMark isLoading={isBusy} isConnected={connection !== undefined} />
        </ConnectorCard>
      </Tooltip>
      <IngressEmailDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        address={connection?.data.type === "ingress_email" ? connection.data.ingress_email : null}
        isBusy={isBusy}
        onDisconnect={async () => {
          // Closing waits for the disconnect, so a rejection would leave the dialog open.
          await disconnectConnection();
          setIsOpen(false);
        }}
      />
    </>
  );
}
