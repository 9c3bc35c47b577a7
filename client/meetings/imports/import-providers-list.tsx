/*
 * Lists the services from which meetings can be imported, a row for each. Loading, failure and an
 * empty list are dealt with before rows are drawn. Each row then tells from its provider's data
 * whether it is a link or only carries a badge.
 */
import type { MeetingImportProvider } from "@/api/types";
import { ComingSoonBadge } from "@/client/kit/basics/access-badges";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { CardList } from "@/client/kit/basics/card";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Icon } from "@/client/kit/icons/icon";
import { ListRow } from "@/client/kit/lists/list-row";
import { EmptyCard, IMPORTS_CATEGORY, LoadingCard } from "./import-card";
import { ProviderIcon } from "./provider-icon";
import { useMeetingImportProviders } from "./use-meeting-import-providers";

export function ImportProvidersList() {
  const { providers, error, isFetching, refetch } = useMeetingImportProviders();
  // Asked before `error`, so providers that are there stay in sight even if an error is reported
  // as well.
  if (!providers) {
    // Neither providers nor an error means that the first answer is still awaited.
    if (!error) return <LoadingCard />;
    return (
      <ErrorState
        title="Failed to load meeting import providers"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="meeting-imports-error-state"
      />
    );
  }
  if (providers.length === 0) {
    return (
      <EmptyCard
        icon="IconCloudOff"
        title="No providers registered"
        description="No meeting import providers are available for this workspace."
      />
    );
  }
  return (
    <CardList>
      {providers.map((provider) => (
        <MeetingImportProviderRow key={provider.id} provider={provider} />
      ))}
    </CardList>
  );
}

interface MeetingImportProviderRowProps {
  readonly provider: MeetingImportProvider;
}

/** Leads to the service's own page, once meetings can be imported from it. */
export function MeetingImportProviderRow({ provider }: MeetingImportProviderRowProps) {
  const { id, display_name, coming_soon, surfaces } = provider;
  // `as const` keeps `size` as the literal "lg"; as a plain string it wouldn't fit a prop that
  // takes certain sizes.
  const row = {
    size: "lg",
    icon: <ProviderIcon providerId={id} label={display_name} />,
    title: display_name,
  } as const;
  // Comes before the look at `surfaces`, so a provider that is announced but has none yet says
  // "coming soon" and not "Unavailable".
  if (coming_soon) return <ListRow {...row} trailing={<ComingSoonBadge />} />;
  // Without a surface the row has no link, only the badge.
  if (surfaces.length === 0) {
    const badge = (
      <Badge variant="ghost" size="sm" rounded="full">
        Unavailable
      </Badge>
    );
    return <ListRow {...row} trailing={badge} />;
  }
  // The whole row is rendered as the link, and the provider's id fills `$providerId` in the route.
  return (
    <ListRow
      {...row}
      trailing={<Icon name="IconChevronRight" size={14} className="text-icon-stroke" />}
      render={
        <AppLink
          unstyled
          to="/settings/org/meeting-imports/$providerId"
          params={{ providerId: id }}
          analyticsId="open-meeting-import-provider"
          analyticsCategory={IMPORTS_CATEGORY}
        />
      }
    />
  );
}
