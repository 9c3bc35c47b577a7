/*
 * Lists the organisation's domains under a settings row, with a button that opens the identity
 * service's page to add one. The list loads by itself, so the row and its button are there while
 * it is loading or has failed. Removing a domain goes through a confirmation and then a delete
 * request, whose change is recorded under the same query key the list reads from.
 */
import type { OrganizationDomain } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation, useApiQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { securitySettingsSearchEntries as entries } from "@/client/things/setting/search-entries/security";
import type { OrgSettings } from "../org-settings-row";
import type { IdentitySetup } from "./use-identity-setup";

/**
 * Shared by the query and the removal's cache key; if the two differed, a removal would miss the
 * list on screen.
 */
const DOMAINS = "/organization/domains";

/** The domains whose people belong to the organisation. */
export function DomainsRow({
  disabledReason,
  openSetup,
  isOpening,
}: IdentitySetup & Pick<OrgSettings, "disabledReason">) {
  // The list gets the reason too, as it leaves out its remove buttons for those who can't change
  // anything, while the add button stays visible but disabled.
  return (
    <SettingsRow setting={entries.domains} below={<DomainList disabledReason={disabledReason} />}>
      <DisabledReason reason={disabledReason}>
        <Button
          variant="outline"
          size="sm"
          onClick={() => openSetup("domains")}
          disabled={disabledReason !== null || isOpening}
          analyticsId="add-organization-domain"
          analyticsCategory="settings"
        >
          Add domain
        </Button>
      </DisabledReason>
    </SettingsRow>
  );
}

/**
 * Keyed by a domain's `state`. A state without an entry here would make the list throw when it
 * reads `variant`.
 */
const STATES = {
  verified: { variant: "success", label: "Verified" },
  pending: { variant: "default", label: "Pending" },
  failed: { variant: "warning", label: "Failed" },
} as const;

function DomainList({ disabledReason }: Pick<OrgSettings, "disabledReason">) {
  const { data, error, isFetching, refetch } = useApiQuery("get", DOMAINS);
  const remove = useRemoveDomain();
  // An error counts only while there is no data: when a later reload fails, the domains read
  // before stay on screen.
  if (!data && error) {
    return (
      <ErrorState
        title="Failed to load domains"
        error={error}
        onRetry={refetch}
        isRetrying={isFetching}
        analyticsCategory="organization-domains-error-state"
      />
    );
  }
  // Neither data nor an error means that the first load is still running.
  if (!data) return <Spinner />;
  if (data.data.length === 0) return <p className="text-secondary-foreground text-sm">No domains yet.</p>;
  return (
    <ul className="flex flex-col">
      {data.data.map((domain) => (
        <li key={domain.id} className="flex min-h-9 items-center gap-2 border-border border-t text-sm">
          <span className="wrap-anywhere min-w-0 flex-1">{domain.domain}</span>
          <Badge variant={STATES[domain.state].variant} size="sm">
            {STATES[domain.state].label}
          </Badge>
          {disabledReason === null && (
            <IconButton
              label={`Remove ${domain.domain}`}
              size="iconXs"
              onClick={() => remove(domain)}
              analyticsId="remove-organization-domain"
              analyticsCategory="settings"
            >
              <Icon name="IconCrossSmall" />
            </IconButton>
          )}
        </li>
      ))}
    </ul>
  );
}

/** Asks first: people with such an address can't join by themselves any more. */
function useRemoveDomain() {
  const { showDestructiveAlert } = useAlert();
  const { mutate } = useApiMutation("delete", "/organization/domains/{domain_id}", {
    // Finds the domain by the id in the request's own path, so the change concerns the very row
    // that is being removed.
    showAtOnce: ({ params }) => [
      recordChange(apiQueryKey("get", DOMAINS), params.path.domain_id, () => null),
    ],
    onError: (error) => showErrorToast(error),
  });
  // Resolves when the question is answered, not when the domain is gone: `mutate` isn't awaited,
  // and its failure shows as a toast.
  return async ({ id, domain }: OrganizationDomain) => {
    const isConfirmed = await showDestructiveAlert(`Remove ${domain}?`, {
      description:
        "People with an address at this domain can no longer join by themselves. Members stay in the organization.",
      confirmLabel: "Remove domain",
    });
    if (isConfirmed) mutate({ params: { path: { domain_id: id } } });
  };
}
