/*
 * Shows the organisation's model page: the role settings, a switch for each built-in model, and
 * the organisation's own models. The outer component decides by feature whether the page is shown;
 * the inner one loads the data and hands it down. One query of the model list feeds both lower
 * sections, while the selects get their options from a separate hook. Children report changes
 * through setOrg and refreshOrg, or have the list read again.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { useUserFeatures } from "@/client/core/features/features-store";
import { Redirect } from "@/client/core/navigation/redirect";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { CustomModelsSection } from "@/client/settings/models/custom/custom-models-section";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";
import { adminsOnly } from "@/client/things/setting/layout/admins-only";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SettingsTarget } from "@/client/things/setting/layout/settings-target";
import { modelSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/models";
import { useUserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { ModelAvailabilityRow } from "./model-availability-row";
import { ModelSettings } from "./model-settings";

/** Which models an organisation's people use. */
export function OrganizationModelsPage() {
  const features = useUserFeatures();
  // Without features there's nothing to decide on yet. Redirecting at this point would send away
  // people who do have the page.
  if (!features) return null;
  // replace keeps this address out of the history, so going back doesn't run into the redirect
  // again.
  if (!features.organization_llm_model_controls) return <Redirect to="/settings/org/details" replace />;
  // The hooks of the inner component run only past both checks, so the model list isn't requested
  // for someone who is sent away. A missing custom-models flag counts as off.
  return <OrganizationModels isCustomAvailable={features.organization_custom_models === true} />;
}

function OrganizationModels({ isCustomAvailable }: { readonly isCustomAvailable: boolean }) {
  usePageTitle("Models");
  const { user } = useSession();
  const { org, setOrg, refreshOrg } = useUserAndOrgSettings();
  const options = useLlmModelOptions();
  const query = useApiQuery("get", "/organization/llm-models");
  // The outer data is the query's result and the inner one a field of the answer. Until an answer
  // arrives both lists are empty, so the custom section also gets isLoading to tell waiting from
  // having no models.
  const { models: builtInModels = [], org_models = [] } = query.data?.data ?? {};
  const isAdmin = isOrgAdmin(user);
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Models <AdminBadge />
          </>
        }
        description="Choose which language models your organization uses."
      />
      <ModelSettings org={org} setOrg={setOrg} options={options} disabledReason={adminsOnly(user)} />
      <SettingsTarget
        setting={entries.availability}
        isReady={!query.isPending}
        scrollBlock="start"
        className="mt-6 flex w-full flex-col gap-4"
      >
        <SettingsSectionTitle title={entries.availability.label} />
        <SettingsSectionContent>{drawAvailability()}</SettingsSectionContent>
      </SettingsTarget>
      <div className="mt-6 w-full">
        <CustomModelsSection
          orgModels={org_models}
          builtInModels={builtInModels}
          isAdmin={isAdmin}
          isAvailable={isCustomAvailable}
          isLoading={query.isPending}
          // A setting that named the model is empty now.
          onRemoved={refreshOrg}
        />
      </div>
    </SettingsPage>
  );

  // A function declaration is hoisted, which lets the JSX above call it. It draws one of three
  // states: list, error or spinner.
  function drawAvailability() {
    // Data is tested before the error: TanStack Query keeps the last data when a later read fails,
    // so the list stays on screen instead of giving way to the error.
    if (query.data) {
      return (
        <ul aria-label={entries.availability.label}>
          {builtInModels.flatMap((option) =>
            option.archived
              ? []
              : [<ModelAvailabilityRow key={option.value} option={option} isAdmin={isAdmin} />],
          )}
        </ul>
      );
    }
    // Reached only when no list was ever loaded; retrying repeats the same query.
    if (query.error) {
      return (
        <ErrorState
          title="Failed to load models"
          error={query.error}
          onRetry={() => void query.refetch()}
          isRetrying={query.isFetching}
          analyticsCategory="settings"
        />
      );
    }
    // Neither data nor error means the first read is still running. The spinner fades in after 300
    // ms, so a quick answer doesn't make it flash.
    return (
      <div className="flex h-60 items-center justify-center transition-opacity delay-300 starting:opacity-0">
        <Spinner size="md" />
      </div>
    );
  }
}
