/*
 * Shows the page on which Slack channels are chosen, during onboarding or later. The route decides
 * who gets to see it, the step holds unsaved ticks and the Continue button, and the part between
 * them loads the connections and the stored selection. The picker is mounted only once both
 * answers are there. Its ticks go up into the step's state, which then stands in place of the
 * stored selection until Continue saves it, puts it into the query cache and navigates on.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { apiQueryOptions, useApiMutation } from "@/client/core/api/queries";
import { Redirect } from "@/client/core/navigation/redirect";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { OnboardingStepIndicator } from "@/client/home/onboarding/flow/onboarding-step-indicator";
import { getPathAfterChatPlatformStage } from "@/client/home/onboarding/flow/step-paths";
import { useOnboardingRedirect } from "@/client/home/onboarding/flow/use-onboarding-redirect";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { PageHeading } from "@/client/kit/chrome/page-heading";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useRoomBelowToasts } from "@/client/kit/feedback/use-room-below-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { orgConnectionsQuery } from "@/client/things/connection/connection-queries";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";
import { SlackChannelPicker } from "./slack-channel-picker";
import { choiceOf, type SlackChannelChoice } from "./slack-channel-selection";

/**
 * Shared by the read and by the cache write after saving, so both use the same query key.
 */
const selectionQuery = apiQueryOptions("get", "/integrations/slack/channels/selection");

/** Once an organisation has connected Slack, its admin says in which channels Korvel works. */
export function SlackChannelsRoute() {
  usePageTitle("Slack channels");
  const isAdmin = useIsOrgAdmin();
  // A session without a user counts as onboarding too.
  const isOnboarding = !useSession().user?.onboarding_completed_at;
  // Called on later visits as well, since hooks have to run in the same order on each render;
  // enabled switches it off there.
  const { shouldSkip } = useOnboardingRedirect({ enabled: isOnboarding });
  // Returns before the admin check below, so during onboarding it is the redirect hook that
  // decides who skips this step.
  if (isOnboarding) return shouldSkip ? null : <SlackChannelsStep isOnboarding />;
  // The organisation's tools are set up by whoever looks after it.
  return isAdmin ? <SlackChannelsStep /> : <Redirect to="/home" replace />;
}

/**
 * The flag changes only the step indicator and where Continue leads.
 */
function SlackChannelsStep({ isOnboarding = false }: { readonly isOnboarding?: boolean }) {
  const navigateFromHere = useNavigateFromHere();
  const queryClient = useQueryClient();
  const saving = useApiMutation("put", "/integrations/slack/channels/selection");
  // Undefined means that nothing was touched. An empty map is something else: everything was
  // cleared, and that gets saved.
  const [changed, setChanged] = useState<SlackChannelChoice>();
  const footer = useRef<HTMLDivElement>(null);
  useRoomBelowToasts(footer);

  // Saves first, then updates the cache, then navigates. If saving fails, the toast appears, the
  // page stays and the ticks are still in the state, so Continue can be pressed again.
  const finish = async () => {
    const navigate = navigateFromHere();
    try {
      // An untouched selection isn't sent again; Continue just goes on.
      if (changed) {
        // The full selection and not the difference, in the order in which the channels were
        // chosen.
        const selection = { channels: [...changed.values()] };
        await saving.mutateAsync({ body: selection });
        // Wrapped in data like the service's answer, because SlackChannels reads
        // stored.data.data.channels. Whoever comes back finds the saved channels instead of the
        // earlier ones.
        queryClient.setQueryData(selectionQuery.queryKey, { data: selection });
      }
      await navigate({ to: isOnboarding ? getPathAfterChatPlatformStage() : "/home" });
    } catch (error) {
      showErrorToast(error);
    }
  };

  return (
    <div className="flex min-h-0 flex-1 flex-col items-center overflow-y-auto px-6 pt-12">
      <LogoMark className="size-8 shrink-0 text-primary" />
      {isOnboarding && (
        <div className="mt-6">
          <OnboardingStepIndicator step={3} total={6} />
        </div>
      )}
      <PageHeading className="mt-5 text-balance text-center">Choose your Slack channels</PageHeading>
      <p className="mt-2 max-w-md text-balance text-center text-secondary-foreground text-sm">
        Korvel joins the channels that you choose here. You can always add it to others in Slack.
      </p>
      <div className="mt-6 flex min-h-80 w-full max-w-xl flex-1 flex-col">
        <SlackChannels changed={changed} onChange={setChanged} />
      </div>
      <div ref={footer} className="flex w-full max-w-xl shrink-0 justify-end pt-4 pb-6">
        <Button
          size="sm"
          disabled={saving.isPending}
          focusableWhenDisabled
          onClick={finish}
          analyticsId="onboarding-slack-channels-continue"
          analyticsCategory="onboarding"
        >
          {saving.isPending && <Icon name="IconLoader" size={14} className="animate-spin" />}
          Continue
        </Button>
      </div>
    </div>
  );
}

interface SlackChannelsProps {
  /** What was ticked here, in place of what was chosen before. */
  readonly changed: SlackChannelChoice | undefined;
  readonly onChange: (choice: SlackChannelChoice) => void;
}

function SlackChannels({ changed, onChange }: SlackChannelsProps) {
  useConnectionRefetch();
  const connections = useQuery(orgConnectionsQuery);
  const stored = useQuery(selectionQuery);
  // Before the connections are loaded the chain yields undefined, so this doesn't show too early.
  // An empty list makes every return true, and Slack counts as missing.
  if (connections.data?.data.every(({ data }) => data.type !== "slack")) return <SlackMissing />;
  // Ticking one channel without knowing the others would take them all away.
  const error = connections.data ? stored.error : connections.error;
  // An error is passed over when both answers are there, as after a failed refetch, so the picker
  // and its ticks stay on the page.
  if (error && !(connections.data && stored.data)) {
    return (
      <ErrorState
        error={error}
        title="Failed to load Slack channels"
        onRetry={() => void (connections.data ? stored : connections).refetch()}
        isRetrying={connections.isFetching || stored.isFetching}
        analyticsCategory="slack-channels-error-state"
        className="m-auto"
      />
    );
  }
  // Still loading, without an error.
  if (!connections.data || !stored.data) return null;
  // An empty map isn't nullish, so a cleared choice stays cleared and doesn't fall back to the
  // stored one.
  return <SlackChannelPicker choice={changed ?? choiceOf(stored.data.data.channels)} onChange={onChange} />;
}

function SlackMissing() {
  return (
    <EmptyState
      icon="IconSlack"
      title="Slack isn't connected"
      description="Connect a Slack workspace first. Its channels are listed here then."
      className="m-auto"
    >
      <AppLink
        to="/settings/org/channels"
        search={{ channel: "slack" }}
        size="sm"
        variant="outline"
        analyticsId="onboarding-slack-channels-connect"
        analyticsCategory="onboarding"
      >
        Open channels
      </AppLink>
    </EmptyState>
  );
}
