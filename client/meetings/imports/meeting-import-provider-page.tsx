/*
 * Turns the provider id in the address into one of four views: the details of that provider, a
 * not-found notice, an error with a retry, or a loading card. The settings frame sits outside the
 * component that reads the data, so the top bar and its way back stay in place while the view
 * inside changes.
 */
import { useParams } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsSectionTitle } from "@/client/things/setting/layout/settings-section";
import { LoadingCard, NoticeCard } from "./import-card";
import { MeetingImportProviderDetails } from "./start/meeting-import-provider-details";
import { useMeetingImportProviders } from "./use-meeting-import-providers";

/** Where an import from one service is started. */
export function MeetingImportProviderPage() {
  return (
    <SettingsPage
      topbarBackHref="/settings/org/meeting-imports"
      topbarBackLabel="Back to Import"
      topbarTitle="Import"
    >
      <ProviderOfAddress />
    </SettingsPage>
  );
}

function ProviderOfAddress() {
  const providerId = useParams({ strict: false, select: ({ providerId }) => providerId });
  const { providers, error, isFetching, refetch } = useMeetingImportProviders();
  const provider = providers?.find(({ id }) => id === providerId);
  usePageTitle(provider && `Import from ${provider.display_name}`);
  // The key starts the details afresh when the address moves to another provider, so a chosen
  // method, a typed key or a picked file isn't carried over.
  if (provider) return <MeetingImportProviderDetails key={provider.id} provider={provider} />;
  // The list is tested before the error: when the hook gives both, the list wins.
  if (providers) {
    return (
      <>
        <SettingsSectionTitle title="Import provider not found" />
        <NoticeCard>This meeting import provider is not available.</NoticeCard>
      </>
    );
  }
  if (error) {
    return (
      <ErrorState
        title="Failed to load meeting import provider"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="meeting-import-provider-error-state"
        className="w-full"
      />
    );
  }
  return (
    <div className="w-full">
      <LoadingCard />
    </div>
  );
}
