/*
 * Turns the key in the address into one of four outcomes: a redirect to the channel list, the
 * channel's view, an error with a retry, or a spinner. The key is looked up among the channels
 * resolved from the user's features and the organisation's connections. The order of the checks
 * matters: a channel whose availability is already settled is handled before the loading or
 * failure of the connections counts.
 */
import { useParams } from "@tanstack/react-router";
import {
  type OrgChannelStatus,
  resolveOrgChannels,
} from "@/client/connections/channels/catalogue/org-channel-status";
import { useOrgConnectionsStatus } from "@/client/connections/channels/catalogue/use-org-channel-statuses";
import { OrgChannelView } from "@/client/connections/channels/view/org-channel-view";
import { DetailPageBar } from "@/client/connections/detail-page/detail-page-bar";
import { useUserFeatures } from "@/client/core/features/features-store";
import { Redirect } from "@/client/core/navigation/redirect";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";

/** The page of the channel that the address names. */
export function ChannelPage() {
  const key = useParams({ strict: false, select: ({ key }) => key }) ?? "";
  // The React key mounts the content anew for each channel, so state from one channel's page
  // doesn't carry over to the next.
  return <ChannelPageContent key={key} channelKey={key} />;
}

function ChannelPageContent({ channelKey }: { readonly channelKey: string }) {
  const features = useUserFeatures();
  const org = useOrgConnectionsStatus();
  // Null stands for connections that aren't known, while loading and after an error alike. A
  // channel that depends on them is then neither available nor unavailable and falls through both
  // checks below.
  const connections = org.status === "success" ? org.connections : null;
  const status = resolveOrgChannels(features, connections).find(({ channel }) => channel.key === channelKey);
  // Replacing the history entry keeps the back button from landing on the address that redirects.
  if (!status || status.available === false) return <Redirect to="/customize/channels" replace />;
  if (status.available) return <ChannelPageBody status={status} />;
  // Whether it is offered depends on what couldn't be loaded.
  if (org.status === "error") {
    return (
      <ErrorState
        title="Failed to load channel"
        error={org.error}
        onRetry={org.retry}
        isRetrying={org.isRetrying}
        showHomeLink
        analyticsCategory="channel-page-error-state"
        className="m-auto"
      />
    );
  }
  // What is left is loading. The spinner fades in only after 300 ms, so a quick answer shows none.
  return (
    <div className="m-auto transition-opacity delay-300 starting:opacity-0">
      <Spinner size="md" />
    </div>
  );
}

function ChannelPageBody({ status }: { readonly status: OrgChannelStatus }) {
  const { channel } = status;
  useConnectionRefetch();
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <DetailPageBar name={channel.name} list="channels" />
      <OrgChannelView channel={channel} surface={{ kind: "page", connection: status }} />
    </div>
  );
}
