/*
 * Lists the organisation's secrets for admins and tells others who manages them. The split is made
 * before SecretsCard is mounted, and the query for the list lives in that card, so this view
 * starts it for admins only. The card holds whether the dialog for adding is open and draws one of
 * four bodies: an empty state, the table, an error or a spinner.
 */
import { useState } from "react";
import { DOCUMENTATION_URL } from "@/client/core/links/support-addresses";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SecretDialog } from "./dialog/secret-dialog";
import { SecretsTable } from "./secrets-table";
import { useOrganizationSecrets } from "./use-organization-secrets";

export function SecretsListView() {
  usePageTitle("Secrets");
  const isAdmin = useIsOrgAdmin();
  // The title and the description are drawn for everyone, and only what stands below them depends
  // on the role.
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Secrets <AdminBadge access="view" />
          </>
        }
        description={
          <>
            Credentials Korvel can use in sandbox commands. Values are stored encrypted at rest and hidden in
            settings after saving. Audited on every use.{" "}
            <ExternalLink
              href={`${DOCUMENTATION_URL}/secrets`}
              className="inline whitespace-normal text-sm"
              analyticsId="org-secrets-docs"
              analyticsCategory="org-secrets"
            >
              Learn how secrets work and when they may be exposed.
            </ExternalLink>
          </>
        }
      />
      {isAdmin ? (
        <SecretsCard />
      ) : (
        <SettingsSectionContent className="py-4">
          <p className="text-secondary-foreground text-sm">Only admins can manage organization secrets.</p>
        </SettingsSectionContent>
      )}
    </SettingsPage>
  );
}

function SecretsCard() {
  const [isAdding, setIsAdding] = useState(false);
  const { secrets, error, isFetching, refetch } = useOrganizationSecrets();
  // A function and not an element, since the empty state and the table each show this button under
  // an analytics id of their own. Both open the same dialog.
  const addButton = (analyticsId: string) => (
    <Button
      size="sm"
      onClick={() => setIsAdding(true)}
      analyticsId={analyticsId}
      analyticsCategory="org-secrets"
    >
      Add secret
    </Button>
  );
  // The dialog stands outside drawBody so that it outlives a change of body. When a first secret
  // is added, the empty state gives way to the table, and a dialog inside the empty state would be
  // unmounted with it.
  return (
    <SettingsSectionContent className="px-0">
      {drawBody()}
      <SecretDialog mode="create" open={isAdding} onOpenChange={setIsAdding} />
    </SettingsSectionContent>
  );

  function drawBody() {
    // While the list has not arrived, secrets is undefined and the comparison is false, so an
    // unknown list is not taken for an empty one.
    if (secrets?.length === 0) {
      return (
        <EmptyState
          icon="IconKey"
          title="No secrets yet"
          description="Add a secret to make a credential available to Korvel as an environment variable. Korvel can only use the secrets allowed by the active restriction policy."
        >
          {addButton("org-secret-add-empty")}
        </EmptyState>
      );
    }
    // Comes before the error, so a list already held stays on screen when an error is set beside
    // it.
    if (secrets) {
      return (
        <>
          <div className="flex justify-end px-4 pt-4 pb-1">{addButton("org-secret-add")}</div>
          <SecretsTable secrets={secrets} />
        </>
      );
    }
    if (error) {
      return (
        <ErrorState
          title="Failed to load secrets"
          error={error}
          onRetry={() => void refetch()}
          isRetrying={isFetching}
          analyticsCategory="org-secrets"
        />
      );
    }
    return (
      <div className="flex h-60 items-center justify-center transition-opacity delay-300 starting:opacity-0">
        <Spinner size="md" />
      </div>
    );
  }
}
