/*
 * Lays out a channel's own page from top to bottom: header with status and action, showcase, load
 * error, reconnect warning, connections, spaces and settings. The section above it decides the
 * action, installations and settings, while the page reads the state of the organisation's
 * connections itself. When that state is an error, the action and the spaces are withheld and a
 * retry is offered. The remaining blocks depend only on whether there is something to show.
 */
import { useId } from "react";
import type { OrgChannelStatus } from "@/client/connections/channels/catalogue/org-channel-status";
import { OrgChannelStatusMark } from "@/client/connections/channels/catalogue/org-channel-status-mark";
import { useOrgConnectionsStatus } from "@/client/connections/channels/catalogue/use-org-channel-statuses";
import { DetailPageFrame, DetailPageHeader } from "@/client/connections/detail-page/detail-page";
import { DetailSection } from "@/client/connections/detail-page/detail-section";
import { ShowcaseSection } from "@/client/connections/detail-page/showcase-section";
import { CardList } from "@/client/kit/basics/card";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Icon } from "@/client/kit/icons/icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { ChannelActionControl } from "../channel-action-control";
import { ChannelInstallationRow } from "../installations/channel-installation-row";
import { useReauthorizeConnection } from "../installations/use-reauthorize-connection";
import type { OrgChannelLayoutProps } from "../org-channel-layout";
import { ChannelFootnote } from "../settings/channel-footnote";
import { useChannelRights } from "../use-channel-rights";
import { ChannelSpacesSection } from "./channel-spaces-section";

interface OrgChannelPageProps extends OrgChannelLayoutProps {
  /**
   * Supplies the channel's name, logo and texts as well as the status mark, so the page doesn't
   * read the context itself.
   */
  readonly status: OrgChannelStatus;
}

/** The page of one channel: what Korvel does there, what is connected and what the organisation decides about it. */
export function OrgChannelPage({ status, action, installations, settings, footnote }: OrgChannelPageProps) {
  const { name, description, provider, showcase, Logo } = status.channel;
  // Goes to both the frame and the header, so the frame can be labelled by the title that the
  // header draws.
  const titleId = useId();
  const { isAdmin } = useChannelRights();
  // Only the error state is told apart here. An action offered then could rest on a list of
  // connections that failed to load, so the header leaves it out until a retry succeeds.
  const org = useOrgConnectionsStatus();
  // Undefined for people who can't manage channels, and otherwise the first connection that asks
  // for it. With two broken connections the page still shows one warning, and the second comes up
  // once the first is mended. An empty reauthorize_description falls back to the general sentence.
  const broken = useReauthorizeConnection(installations);
  return (
    <DetailPageFrame labelledBy={titleId}>
      <DetailPageHeader
        titleId={titleId}
        logo={<Logo className="size-6" />}
        title={name}
        status={<OrgChannelStatusMark connection={status} isAdmin={isAdmin} />}
        description={description}
        actions={
          org.status !== "error" &&
          action && <ChannelActionControl action={action} isConnected={installations.length > 0} />
        }
      />
      {showcase && (
        <ShowcaseSection label={`Korvel in ${name}`}>
          <img src={showcase.src} alt={showcase.alt} draggable={false} className="w-full" />
        </ShowcaseSection>
      )}
      {org.status === "error" && (
        <ErrorState
          title="Failed to load channel"
          error={org.error}
          onRetry={org.retry}
          isRetrying={org.isRetrying}
          analyticsCategory="channel-page-error-state"
        />
      )}
      {broken && (
        <Alert variant="warning">
          <Icon name="IconTriangleExclamation" />
          <AlertDescription className="block wrap-anywhere [&_a]:underline">
            <Markdown>
              {broken.reauthorize_description || "Reconnect this channel to continue using it."}
            </Markdown>
          </AlertDescription>
        </Alert>
      )}
      {installations.length > 0 && (
        <DetailSection title="Connections" count={installations.length}>
          <CardList>
            {installations.map((installation) => (
              <ChannelInstallationRow key={installation.connection.id} installation={installation} />
            ))}
          </CardList>
        </DetailSection>
      )}
      {org.status !== "error" && <ChannelSpacesSection connectionType={provider} connectionName={name} />}
      {settings && (
        <DetailSection title="Settings">
          <CardList>{settings}</CardList>
          {footnote && <ChannelFootnote>{footnote}</ChannelFootnote>}
        </DetailSection>
      )}
    </DetailPageFrame>
  );
}
