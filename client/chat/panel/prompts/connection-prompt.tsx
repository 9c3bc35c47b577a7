/*
 * Shows a card for connecting an outside service and follows the user through doing so in another
 * window. Pressing the button starts a wait; when the user comes back, the connection is fetched
 * again. If it is now in working order, a message is sent into the chat so that the assistant
 * continues. Each wait has its own validity check, which keeps a late answer from acting for a
 * wait that is over.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useState } from "react";
import type { Connection } from "@/api/types";
import { ChatPromptCard } from "@/client/chat/panel/cards/chat-prompt-card";
import { PromptStatusChip } from "@/client/chat/panel/cards/prompt-status-chip";
import { UnsupportedResponseNotice } from "@/client/chat/panel/cards/unsupported-response-notice";
import { useApiQuery } from "@/client/core/api/queries";
import { checkedLink } from "@/client/core/links/checked-link";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { useSession } from "@/client/core/session/session";
import { Card } from "@/client/kit/basics/card";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { ConnectionStatusControl } from "@/client/things/connection/cards/connection-status-control";
import { connectionListingQueries } from "@/client/things/connection/connection-listing-queries";
import { connectFlow } from "@/client/things/connection/integration-utils";
import { env } from "@/shared/env/page-env";
import { sayInChat } from "./say-in-chat";

interface ConnectionPromptProps {
  /** The provider's key. */
  readonly connectionType: string;
  readonly chatId: string;
  readonly canvasId: string;
}

/** Asks to connect an outside service. Once that is done, the chat goes on by itself. */
export function ConnectionPrompt({ connectionType, chatId, canvasId }: ConnectionPromptProps) {
  const queryClient = useQueryClient();
  const userId = useSession().user?.id;
  const { data, isPending, refetch } = useApiQuery(
    "get",
    "/connections/component/{provider_key}",
    { params: { path: { provider_key: connectionType }, query: { flow: connectFlow } } },
    // The card asks by itself when somebody comes back from connecting.
    { refetchOnWindowFocus: false },
  );
  const { isWaiting, startWaiting } = useReturnToWindow(async (isStillWaiting) => {
    const answer = await refetch();
    // The card may have gone, or the button been pressed again, while the request ran. Without
    // this check, two overlapping waits could each send the message below.
    if (!isStillWaiting()) return;
    const connection = answer.isSuccess ? answer.data.data : undefined;
    if (!connection?.connected) return;
    // Comes before the reauthorization check, so that lists of connections are refreshed even when
    // the chat is not told to continue.
    void queryClient.invalidateQueries(connectionListingQueries);
    // Connected but still in need of renewed access: the assistant couldn't go on yet, so nothing
    // is said.
    if (connection.should_reauthorize) return;
    void sayInChat({ canvasId, chatId }, `I connected ${connection.name}. Please continue.`);
  });

  if (isPending) return <ConnectionPromptSkeleton />;
  const connection = data?.data;
  if (!connection) return <UnsupportedResponseNotice />;
  const { name, connected, enabled, disabled_reason } = connection;
  // Counts only for an existing connection, so one that isn't connected is offered "Connect" even
  // if the flag is set. Comparing with `true` turns an absent flag into `false`.
  const needsReauth = connected && connection.should_reauthorize === true;
  const address = connectAddress(connection, { connectionType, needsReauth, userId });
  // What an admin switched off has no address either, but says why.
  if (!connected && !address && enabled) return <UnsupportedResponseNotice />;
  return (
    <ChatPromptCard
      ariaLabel={`${name} connector`}
      icon={<ConnectionLogo connection={connection} fallbackUrl={mcpLogoUrl} className="size-10" />}
      title={name}
      subtitle={needsReauth ? "Needs reauthorization" : "Connector"}
    >
      {connected && !needsReauth ? (
        <PromptStatusChip>Connected</PromptStatusChip>
      ) : (
        <ConnectionStatusControl
          enabled={enabled}
          disabledReason={disabled_reason}
          analyticsId={`${connectionType}-${needsReauth ? "reauthorize" : "connect"}-in-chat`}
          isConnected={connected}
          needsReauth={needsReauth}
          isLoading={isWaiting}
          href={address}
          onConnect={startWaiting}
        >
          {needsReauth ? "Reconnect" : "Connect"}
          <span className="sr-only"> {name}</span>
        </ConnectionStatusControl>
      )}
    </ChatPromptCard>
  );
}

function ConnectionPromptSkeleton() {
  return (
    <Card
      role="group"
      aria-busy="true"
      aria-label="Loading connection"
      data-testid="connection-skeleton"
      className="my-1 w-full max-w-[420px] gap-3"
    >
      <div className="flex items-center gap-3">
        <Skeleton className="size-10" />
        <div className="flex flex-col gap-1.5">
          <Skeleton className="h-3.5 w-28" />
          <Skeleton className="h-3 w-16" />
        </div>
      </div>
      <Skeleton className="h-8 w-full" />
    </Card>
  );
}

interface AddressOptions {
  readonly connectionType: string;
  readonly needsReauth: boolean;
  readonly userId: string | undefined;
}

/** The address at which connecting goes on; empty where there is none that may be followed. */
function connectAddress(
  { connect_redirect_url: address, provider_key }: Connection,
  { connectionType, needsReauth, userId }: AddressOptions,
): string {
  // An address that fails the check gives an empty string at once; it does not fall through to the
  // settings page below.
  if (address) return checkedLink(address).href ? address : "";
  // The settings page is a fallback for renewing a connection only. A first connection without an
  // address has nowhere to go.
  if (!needsReauth) return "";
  // Spreading a missing `userId` adds nothing, so no "account=undefined" appears. With no provider
  // key, type "calendar" and user "u1", the query is "query=calendar&account=u1".
  const query = new URLSearchParams({
    query: provider_key ?? connectionType,
    ...(userId && { account: userId }),
  });
  return `${env.KORVEL_WEB_BASE_URL}/settings/account/connections?${query}`;
}

/**
 * Waits for somebody to come back from another window. Each wait ends with one look at what they did there, though a
 * window tells of its return in two ways.
 */
function useReturnToWindow(look: (isStillWaiting: () => boolean) => Promise<void>) {
  /** Counts the waits, so that a look of an earlier one ends nothing. */
  const [wait, setWait] = useState(0);
  const [isWaiting, setIsWaiting] = useState(false);
  // An effect event sees the latest `look` without being a dependency, so a new render doesn't end
  // the wait that is under way.
  const lookOnce = useEffectEvent(async (isStillWaiting: () => boolean) => {
    await look(isStillWaiting);
    // Checked again after the look, as a newer wait may have begun meanwhile and must keep its
    // loading state.
    if (isStillWaiting()) setIsWaiting(false);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each press begins a wait of its own.
  useEffect(() => {
    if (!isWaiting) return undefined;
    const returns = new AbortController();
    // Belongs to this run of the effect alone. The function handed to the look reads it later,
    // after the cleanup may have cleared it.
    let isCurrent = true;
    const handleReturn = () => {
      // The visibility event also fires when the page is being hidden, which is the user leaving
      // and not coming back.
      if (document.visibilityState === "hidden") return;
      // Removes both listeners at once, so a focus event followed by a visibility event leads to
      // one look. The wait itself stays current until the cleanup runs.
      returns.abort();
      void lookOnce(() => isCurrent);
    };
    window.addEventListener("focus", handleReturn, { signal: returns.signal });
    document.addEventListener("visibilitychange", handleReturn, { signal: returns.signal });
    return () => {
      // Runs when the wait ends, when another press replaces it and when the card is removed; in
      // each case a look still in progress learns that it no longer counts.
      isCurrent = false;
      returns.abort();
    };
  }, [isWaiting, wait]);

  const startWaiting = () => {
    setIsWaiting(true);
    // Pressing again while waiting leaves `isWaiting` at true, which alone would not restart the
    // effect. The count going from 1 to 2 does, with fresh listeners.
    setWait((count) => count + 1);
  };
  return { isWaiting, startWaiting };
}
