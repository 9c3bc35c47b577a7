/*
 * Lets an admin who is setting up the organisation send invitations, and sends others straight on
 * to the connections. The outer component only decides on the redirect; the inner one holds the
 * list of what was sent. Each invitation the form reports is added there, and the first one turns
 * the way on from skipping into continuing.
 */
import { useNavigate } from "@tanstack/react-router";
import { useState } from "react";
import type { Invitation } from "@/api/types";
import { Redirect } from "@/client/core/navigation/redirect";
import { useSession } from "@/client/core/session/session";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { OnboardingStepLayout } from "../flow/onboarding-step-layout";
import { useOrganizationSetupSkip } from "../flow/organization-setup-skip";
import { InviteCoworkerForm } from "./invite-coworker-form";
import { InvitedCoworkerRow } from "./invited-coworker-row";

/** Who founds an organisation may bring the others along. */
export function InviteCoworkersStep() {
  const { shouldSkip } = useOrganizationSetupSkip();
  if (shouldSkip) return <Redirect to="/onboarding/connect" replace />;
  // Kept apart so that the list, the form and the layout mount only for those who stay.
  return <InviteCoworkers />;
}

function InviteCoworkers() {
  const navigate = useNavigate();
  const { user } = useSession();
  // Lives only as long as this step: whoever leaves and comes back starts with an empty list,
  // though the invitations were sent.
  const [sent, setSent] = useState<readonly Invitation[]>([]);
  // A second invitation to the same address replaces the first and moves to the end: kim, lea, kim
  // becomes lea, kim. This also keeps a repeated id from giving two rows the same key. The earlier
  // list comes from React, so answers in quick succession don't overwrite each other.
  const addSent = (invitation: Invitation) =>
    setSent((earlier) => [...earlier.filter(({ email }) => email !== invitation.email), invitation]);
  const hasSent = sent.length > 0;
  // Nobody has to invite anyone: with an empty list the button says "Skip for now" and reports
  // under its own analytics id. The note on verified domains needs an explicit `false`; a setting
  // that is absent doesn't show it.
  return (
    <OnboardingStepLayout
      step={6}
      title="Invite your coworkers"
      subtitle="Bring your team into Korvel. They’ll receive an email with a link to join your organization."
      onBack={() => void navigate({ to: "/onboarding/connect" })}
      onContinue={() => void navigate({ to: "/onboarding/ready" })}
      {...(hasSent
        ? { continueAnalyticsId: "onboarding-invite-coworkers-continue" }
        : {
            continueLabel: "Skip for now",
            continueVariant: "outline",
            continueAnalyticsId: "onboarding-invite-coworkers-skip",
          })}
    >
      <InviteCoworkerForm onSent={addSent} />
      {user?.organization?.allow_external_domain_membership_invites === false && (
        <p className="mt-3 text-pretty text-secondary-foreground text-sm">
          Only emails matching your organization’s verified domains can be invited during setup. External
          invites can be enabled later in security settings.
        </p>
      )}
      <div className="mt-8">
        {hasSent ? (
          <ul aria-label="Invited coworkers" className="divide-y divide-border border-border border-y">
            {sent.map((invitation) => (
              <InvitedCoworkerRow key={invitation.id} invitation={invitation} />
            ))}
          </ul>
        ) : (
          <div className="rounded-xl border border-border border-dashed">
            <EmptyState
              icon="IconPeopleGroup2"
              title="No coworkers invited yet"
              description="Invitations you send during setup will appear here."
            />
          </div>
        )}
      </div>
    </OnboardingStepLayout>
  );
}
