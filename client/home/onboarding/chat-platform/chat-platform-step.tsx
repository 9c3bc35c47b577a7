/*
 * Offers Slack and Teams to connect and leads on once one of them is connected. The connections
 * yield setupPath, which drives the automatic move, the label of the continue button and the
 * dialog's wording. Somebody who came back on purpose is held here by the suppression from
 * auto-advance, until goOn or skip clears it. Three ways lead out: the onboarding redirect, the
 * automatic move, and the user's own click.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { Fragment, useEffect, useRef, useState } from "react";
import { mentionChipClassName } from "@/client/core/mentions/mention-chip";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { orgChannelSystems } from "@/client/things/connection/org-channel-systems";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";
import { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";
import { OnboardingStepLayout } from "../flow/onboarding-step-layout";
import { getPathAfterChatPlatformStage } from "../flow/step-paths";
import { useOnboardingRedirect } from "../flow/use-onboarding-redirect";
import {
  clearChatPlatformAutoAdvanceSuppression,
  isChatPlatformAutoAdvanceSuppressed,
  suppressChatPlatformAutoAdvance,
} from "./auto-advance";
import { ChatToolCard } from "./chat-tool-card";
import { SkipChatPlatformDialog } from "./skip-chat-platform-dialog";
import { StepSpinner } from "./step-spinner";

const { slack, microsoft_teams: teams } = orgChannelSystems;

const HINTS: readonly (readonly [IconName, string])[] = [
  ["IconHash", "Tag @Korvel in any channel"],
  ["IconThunder", "Trigger automations with reactions"],
  ["IconMagnifyingGlass", "Get answers from your tools"],
];

/** Who founds an organisation connects the tool in which its people chat, or skips that knowingly. */
export function ChatPlatformStep() {
  // The search is read without tying the step to one route, so the value may be missing.
  const { skipAutoAdvance }: { readonly skipAutoAdvance?: boolean } = useSearch({ strict: false });
  // The address counts already in the first render, before the effect below has set the lasting
  // flag. Otherwise the step could send the user on at once.
  const isSuppressed = isChatPlatformAutoAdvanceSuppressed({ skipAutoAdvance });
  const { shouldSkip } = useOnboardingRedirect({ enabled: !isSuppressed });
  // Carries the wish over from the address to the module's flag, which outlasts a change of the
  // search.
  useEffect(() => {
    if (skipAutoAdvance) suppressChatPlatformAutoAdvance();
  }, [skipAutoAdvance]);

  const navigate = useNavigate();
  useConnectionRefetch();
  const slackConnection = useOrgIntegrationConnection(slack.provider);
  const teamsConnection = useOrgIntegrationConnection(teams.provider);
  // Both cards wait for both answers, so neither can be pressed while the other is still unknown.
  const isLoading = slackConnection.isLoadingConnections || teamsConnection.isLoadingConnections;
  // Worked out once when the step appears, so the links stay the same through later renders.
  const [connectUrls] = useState(() => ({ slack: slack.getConnectUrl(), teams: teams.getConnectUrl() }));
  const [isSkipping, setIsSkipping] = useState(false);

  // Slack comes first when both are connected. With neither, this is undefined, which means that
  // continuing is skipping.
  const setupPath = slackConnection.connection
    ? "/onboarding/slack-channels"
    : teamsConnection.connection && "/onboarding/teams-setup";
  // Suppression is checked here as well, so that a user who came back sees the step and not the
  // spinner.
  const isLeaving = shouldSkip && !isSuppressed;
  // Connections can change while the navigation is under way, for instance from Teams alone to
  // both. The ref keeps that from starting a second move.
  const hasMovedOn = useRef(false);
  useEffect(() => {
    // Where the whole step is to be skipped, the redirect hook does the moving and this effect
    // keeps out of its way.
    if (!setupPath || shouldSkip || isSuppressed || hasMovedOn.current) return;
    hasMovedOn.current = true;
    // Replaces the entry in the history, so that the browser's back button doesn't land on a step
    // that sends the user forward again.
    void navigate({ to: setupPath, replace: true });
  }, [setupPath, shouldSkip, isSuppressed, navigate]);

  // A click ends the suppression. With a connection it leads to that tool's setup, and here the
  // step stays in the history; without one it opens the dialog.
  const goOn = () => {
    clearChatPlatformAutoAdvanceSuppression();
    if (setupPath) void navigate({ to: setupPath });
    else setIsSkipping(true);
  };
  // Confirms the dialog in both of its wordings. Even if a connection has come about meanwhile,
  // this goes past the tool's own setup step.
  const skip = () => {
    clearChatPlatformAutoAdvanceSuppression();
    setIsSkipping(false);
    void navigate({ to: getPathAfterChatPlatformStage() });
  };

  // Stands after all hooks, as React needs them to run in the same order at each render.
  if (isLeaving) return <StepSpinner />;
  return (
    <OnboardingStepLayout
      step={2}
      title="Add Korvel to your team's chat tool"
      subtitle={<Subtitle />}
      contentMaxWidth="max-w-2xl"
      onBack={() => void navigate({ to: "/onboarding/org/create", search: { forceOrgSetup: true } })}
      onContinue={goOn}
      {...(setupPath
        ? { continueAnalyticsId: "onboarding-chat-platform-continue" }
        : {
            continueLabel: "Skip for now",
            continueVariant: "outline",
            continueAnalyticsId: "onboarding-chat-platform-skip-trigger",
          })}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <ChatToolCard
          name="Slack"
          source="slack"
          connectUrl={connectUrls.slack}
          isConnected={slackConnection.connection !== undefined}
          isDisabled={isLoading}
          analyticsId="onboarding-chat-platform-connect-slack"
        >
          Add Korvel to your team's Slack — anyone can mention @Korvel in shared channels.
        </ChatToolCard>
        <ChatToolCard
          name="Teams"
          source="microsoft_teams"
          connectUrl={connectUrls.teams}
          isConnected={teamsConnection.connection !== undefined}
          isDisabled={isLoading}
          analyticsId="onboarding-chat-platform-connect-teams"
        >
          Add Korvel to your team's Teams workspace — anyone can mention @Korvel in shared channels.
        </ChatToolCard>
      </div>
      <div className="mt-8 flex flex-wrap items-center justify-center gap-x-3 gap-y-2 text-secondary-foreground text-xs">
        {HINTS.map(([icon, text], index) => (
          <Fragment key={text}>
            {index > 0 && (
              <span aria-hidden className="max-sm:hidden">
                ·
              </span>
            )}
            <span className="flex items-center gap-1.5">
              <Icon name={icon} size={14} className="shrink-0 text-icon-stroke" />
              {text}
            </span>
          </Fragment>
        ))}
      </div>
      <SkipChatPlatformDialog
        open={isSkipping}
        onOpenChange={setIsSkipping}
        hasChatConnection={setupPath !== undefined}
        onConfirm={skip}
      />
    </OnboardingStepLayout>
  );
}

function Subtitle() {
  return (
    <>
      <p>
        Enable Korvel for your whole organization. Set it up once, and anyone on your team can add and use{" "}
        <span className={mentionChipClassName()}>@Korvel</span> in the channels where work happens.
      </p>
      <p className="mt-2 text-muted-foreground text-sm">
        <Icon name="IconCircleInfo" size={14} className="mr-1.5 inline align-[-2px]" />
        When someone mentions Korvel, it uses their individual connections, permissions and access.
      </p>
    </>
  );
}
