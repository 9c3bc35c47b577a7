/*
 * Shows one secret at its own address. The page gives the frame and the way back, while
 * SecretOfAddress takes the id from the route and looks it up in the list of the organisation's
 * secrets. From that lookup it draws the details, a notice that there is no such secret, an error
 * or a spinner.
 */
import { useParams } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { useShowPageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";
import { SettingsBackLink } from "@/client/things/setting/layout/settings-back-link";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SecretDetails } from "./secret-details";
import { useOrganizationSecrets } from "./use-organization-secrets";

export function SecretDetailPage() {
  const hasTopBar = useShowPageSidebarTrigger();
  return (
    <SettingsPage
      topbarBackHref="/settings/org/secrets"
      topbarBackLabel="Back to Secrets"
      topbarTitle="Secrets"
    >
      {!hasTopBar && (
        <SettingsBackLink
          to="/settings/org/secrets"
          analyticsId="back-to-secrets"
          analyticsCategory="org-secrets"
        >
          Back to secrets
        </SettingsBackLink>
      )}
      <SecretOfAddress />
    </SettingsPage>
  );
}

function SecretOfAddress() {
  const secretId = useParams({ strict: false, select: ({ secretId }) => secretId });
  const { secrets, error, isFetching, refetch } = useOrganizationSecrets();
  const secret = secrets?.find(({ id }) => id === secretId);
  usePageTitle(secret?.name);
  // The key starts the details afresh when the address moves to another secret, so an open dialog
  // or expanded rows of the log are not carried over.
  if (secret) return <SecretDetails key={secret.id} secret={secret} />;
  // The list has arrived without this id, so no retry is offered. Data is looked at before the
  // error: when an error is set while a list is still held, the page goes on showing what the list
  // says.
  if (secrets) {
    return (
      <ErrorState
        title="Secret not found"
        subMessage="It may have been deleted."
        analyticsCategory="org-secret-detail-missing"
      />
    );
  }
  if (error) {
    return (
      <ErrorState
        title="Failed to load secret"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="org-secret-detail"
      />
    );
  }
  return (
    <div className="flex h-60 w-full items-center justify-center transition-opacity delay-300 starting:opacity-0">
      <Spinner size="md" />
    </div>
  );
}
