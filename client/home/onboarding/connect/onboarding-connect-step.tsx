/*
 * Frames the list of tools as an onboarding step and decides what Continue does. With a connection
 * it navigates on at once; without one it opens the warning, whose confirmation runs the same
 * goOn. That choice rests on the person's and the organisation's full lists, so a search in the
 * step has no influence on it.
 */
import { useNavigate } from "@tanstack/react-router";
import { useState } from "react";
import { useAllConnections } from "@/client/things/connection/use-connection-lists";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";
import { useUserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { OnboardingStepLayout } from "../flow/onboarding-step-layout";
import { useOrganizationSetupSkip } from "../flow/organization-setup-skip";
import { getPathBeforeConnectStep } from "../flow/step-paths";
import { useBrowserTimezone } from "../profile/use-browser-timezone";
import { ConnectStepTools } from "./connect-step-tools";
import { NoConnectionWarningDialog } from "./no-connection-warning-dialog";

/** New people connect their tools, or are asked once whether they really want to go on without any. */
export function OnboardingConnectStep() {
  useConnectionRefetch();
  useBrowserTimezone(useUserAndOrgSettings());
  const navigate = useNavigate();
  const { shouldSkip } = useOrganizationSetupSkip();
  const { userConnections, orgConnections, isLoading } = useAllConnections();
  // The function is passed, not called: React runs it on the first render only, so Back keeps its
  // target while the step is open.
  const [pathBefore] = useState(getPathBeforeConnectStep);
  const [isWarned, setIsWarned] = useState(false);
  // An organisation's connection counts by being listed. A person's list also holds connectors not
  // yet connected, so there the flag decides.
  const hasConnection = orgConnections.length > 0 || userConnections.some(({ connected }) => connected);

  const goOn = () => {
    setIsWarned(false);
    void navigate({ to: shouldSkip ? "/onboarding/ready" : "/onboarding/invite-coworkers" });
  };

  // Continue is disabled while loading, because lists that are still empty would look like no
  // connection and bring up the warning wrongly.
  return (
    <OnboardingStepLayout
      step={shouldSkip ? undefined : 5}
      title="Help Korvel understand your business"
      subtitle="Connections helps Korvel get context and help you do work"
      contentMaxWidth="max-w-3xl"
      onBack={() => void navigate({ to: pathBefore })}
      backAnalyticsId="onboarding-connections-back"
      onContinue={hasConnection ? goOn : () => setIsWarned(true)}
      continueDisabled={isLoading}
      continueAnalyticsId="onboarding-connections-continue"
    >
      <ConnectStepTools />
      <NoConnectionWarningDialog
        open={isWarned}
        onOpenChange={setIsWarned}
        hasConnection={hasConnection}
        onConfirm={goOn}
      />
    </OnboardingStepLayout>
  );
}
