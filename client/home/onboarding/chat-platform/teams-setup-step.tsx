/*
 * Shows the remaining manual steps once the organisation's Teams connection exists. Without a
 * connection the user is redirected to the choice of tools, and where onboarding is to be skipped
 * the redirect hook takes over; a spinner covers both, as well as loading. Going back sets the
 * suppression from auto-advance, so that the earlier step doesn't return the user here at once.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useRedirect } from "@/client/core/navigation/redirect";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { orgChannelSystems } from "@/client/things/connection/org-channel-systems";
import { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";
import { env } from "@/shared/env/page-env";
import { OnboardingStepLayout } from "../flow/onboarding-step-layout";
import { getPathAfterChatPlatformStage } from "../flow/step-paths";
import { useOnboardingRedirect } from "../flow/use-onboarding-redirect";
import { chatPlatformBackSearch, suppressChatPlatformAutoAdvance } from "./auto-advance";
import { StepSpinner } from "./step-spinner";

/**
 * Built once when the module loads. The logo takes null for a missing address, hence the fallback.
 */
const TEAMS_LOGO = { logo_url: resourceSource("microsoft_teams").logoUrl ?? null };

/** What is left to do in Microsoft Teams once an organisation is connected with it. */
export function TeamsSetupStep() {
  const { shouldSkip } = useOnboardingRedirect();
  const navigate = useNavigate();
  const { connection, isLoadingConnections } = useOrgIntegrationConnection(
    orgChannelSystems.microsoft_teams.provider,
  );
  // Waits until loading is over, since a connection that isn't known yet would otherwise look like
  // a missing one and send the user away on each reload. With shouldSkip set, the other redirect
  // has precedence, so the two don't compete.
  const isMissing = !connection && !isLoadingConnections && !shouldSkip;
  // Null means no redirect. The entry is replaced, so that going back in the browser doesn't
  // return to a step that redirects again.
  useRedirect(isMissing ? { to: "/onboarding/chat-platform", replace: true } : null);

  const goBack = () => {
    // Set before navigating, so that the earlier step finds it in its first render.
    suppressChatPlatformAutoAdvance();
    // The search says the same in the address as ?skipAutoAdvance=true, which survives a reload,
    // while the module's flag starts again at false.
    void navigate({ to: "/onboarding/chat-platform", search: chatPlatformBackSearch });
  };

  // Below this line a connection exists, which is why the first instruction can be shown as done
  // without a check.
  if (!connection || shouldSkip) return <StepSpinner />;
  // The other three instructions happen in Teams and aren't tracked here, so Continue works
  // whether or not they have been followed.
  return (
    <OnboardingStepLayout
      step={3}
      title="Almost done setting up Microsoft Teams"
      subtitle="Your organization is connected. Complete these steps in Teams so your team can use Korvel."
      onBack={goBack}
      onContinue={() => void navigate({ to: getPathAfterChatPlatformStage() })}
      continueAnalyticsId="onboarding-teams-setup-continue"
    >
      <ol className="divide-y divide-border rounded-xl border border-border">
        <Instruction
          badge={<Icon name="IconCheckmark2" size={12} aria-label="Completed" />}
          isDone
          mark={<ConnectionLogo connection={TEAMS_LOGO} className="size-4" />}
          title="Tenant connected"
        >
          <p>Korvel is now approved for your tenant</p>
        </Instruction>
        <Instruction
          badge={2}
          mark={<Icon name="IconAppstore" />}
          title="Install the app to start using @Korvel"
        >
          <p>
            If your org restricts app installs, get Korvel approved in the{" "}
            <ExternalLink
              href={env.TEAMS_ADMIN_CENTER_URL}
              className="inline font-normal text-sm"
              analyticsId="onboarding-teams-setup-admin-center"
              analyticsCategory="onboarding"
            >
              Teams Admin Center
            </ExternalLink>{" "}
            first.
          </p>
          <ExternalLink
            href={env.TEAMS_MARKETPLACE_URL}
            variant="primary"
            size="sm"
            className="mt-3"
            analyticsId="onboarding-teams-setup-marketplace-inline"
            analyticsCategory="onboarding"
          >
            Add Korvel via the Teams marketplace
          </ExternalLink>
        </Instruction>
        <Instruction
          badge={3}
          mark={<Icon name="IconPeopleGroup2" />}
          title="Add Korvel where your team works"
        >
          <ul className="list-disc space-y-1 pl-4">
            <li>
              <strong>Teams:</strong> adding Korvel to a team covers all standard channels in that team.
              Private and shared channels need Korvel added explicitly.
            </li>
            <li>
              <strong>Group chats:</strong> add Korvel to each group chat where you want it to help.
            </li>
          </ul>
        </Instruction>
        <Instruction badge={4} mark={<Icon name="IconHash" />} title="Mention or message Korvel">
          <p>
            Use <strong>@Korvel</strong> in channels and group chats. For a 1:1 chat, open Korvel and send a
            message first — Teams only lets Korvel message you after you've started the conversation.
          </p>
        </Instruction>
      </ol>
    </OnboardingStepLayout>
  );
}

interface InstructionProps {
  /** Its number, or that it is done. */
  readonly badge: ReactNode;
  /**
   * Changes only the colours of the badge. The tick itself comes in through badge, so a finished
   * step has to set both.
   */
  readonly isDone?: boolean;
  /**
   * Decoration beside the title and hidden from screen readers, so it must not carry meaning of
   * its own.
   */
  readonly mark: ReactNode;
  readonly title: string;
  /**
   * May be paragraphs or a list, which is why it is wrapped in a div and not in a p.
   */
  readonly children: ReactNode;
}

/**
 * Draws one entry of the ordered list. The number has to be passed in as badge and isn't counted,
 * so inserting an instruction means renumbering those after it.
 */
function Instruction({ badge, isDone = false, mark, title, children }: InstructionProps) {
  // Strong text in the children gets its weight and colour from the wrapper, so callers write a
  // bare strong element.
  return (
    <li className="flex gap-3.5 p-4">
      <span
        className={cn(
          "flex size-6 shrink-0 items-center justify-center rounded-full font-medium text-xs tabular-nums",
          isDone ? "bg-success/15 text-success" : "bg-accent text-secondary-foreground",
        )}
      >
        {badge}
      </span>
      <div className="min-w-0 flex-1 text-sm">
        <p className="flex min-h-6 items-center gap-2 font-medium">
          <span aria-hidden className="flex shrink-0 text-icon-stroke">
            {mark}
          </span>
          {title}
        </p>
        <div className="mt-1 text-secondary-foreground [&_strong]:font-medium [&_strong]:text-foreground">
          {children}
        </div>
      </div>
    </li>
  );
}
