/*
 * Shows the address for mails as a card whose press enables it while there is none, and opens a
 * dialog once there is one. The hook holds the connection and the busy state, the card only
 * whether the dialog is open. Enabling doesn't open the dialog; that takes another press.
 */
import { useState } from "react";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import {
  ConnectorCard,
  ConnectorCardMark,
  CoverButton,
} from "@/client/things/connection/cards/connector-card";
import { IngressEmailDialog } from "./ingress-email-dialog";
import { useIngressEmail } from "./use-ingress-email";

const SUBTITLE = "Send or forward emails to Korvel to create canvases and take action.";

/** Opens the organization's address for mails, and shows it once it is open. */
export function IngressEmailConnectorCard() {
  const { isConnected, address, isBusy, enable, disconnect } = useIngressEmail();
  const [isOpen, setIsOpen] = useState(false);
  const press = () => {
    // The cover stays pressable while busy, so a second press has to be dropped here.
    if (isBusy) return;
    if (isConnected) setIsOpen(true);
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
          <ConnectorCardMark isLoading={isBusy} isConnected={isConnected} />
        </ConnectorCard>
      </Tooltip>
      <IngressEmailDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        address={address}
        isBusy={isBusy}
        onDisconnect={async () => {
          await disconnect();
          // Runs once the removal has settled, so the dialog stays up until then.
          setIsOpen(false);
        }}
      />
    </>
  );
}
