/*
 * Puts together the restrictions page from the organisation's editor, the list of groups and the
 * settings for new automations. It loads the organisation's restrictions and the schema, and
 * counts as ready only when both are there. Until then a skeleton stands in for the editor and the
 * groups section shows its own waiting state. One reason for not being allowed to edit is worked
 * out here and passed to all three parts.
 */
import { useSearch } from "@tanstack/react-router";
import type { OrganizationRestrictions } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { RestrictionsEditorCard } from "@/client/things/restriction/editors/restrictions-editor-card";
import { useRestrictionsSchema } from "@/client/things/restriction/editors/use-restrictions-schema";
import {
  useOrganizationRestrictions,
  useOrgRestrictionsState,
} from "@/client/things/restriction/state/use-org-restrictions-state";
import { adminsOnly } from "@/client/things/setting/layout/admins-only";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { restrictionSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/restrictions";
import { DefaultAutomationRestrictions } from "./default-automation-restrictions";
import { GroupRestrictionsSection } from "./group-restrictions-section";
import { RestrictionsSectionTitle } from "./restrictions-section-title";
import { useGroupRestrictionSearch } from "./use-group-restriction-search";

/** What the assistant may do on its own: for everybody, for groups and in new automations. */
export function RestrictionsPage() {
  usePageTitle("Restrictions");
  // Read without tying the page to one route's search type, so the id may be missing.
  const { groupId }: { readonly groupId?: string } = useSearch({ strict: false });
  const disabledReason = adminsOnly(useSession().user);
  const restrictionsQuery = useOrganizationRestrictions();
  const schemaQuery = useRestrictionsSchema();
  // Kept on the page rather than in the section, so the search text outlasts the time in which the
  // error view takes the section's place.
  const groupList = useGroupRestrictionSearch();
  const restrictions = restrictionsQuery.data?.data;
  const isReady = Boolean(restrictions && schemaQuery.data);
  // A query that failed but still has data doesn't count, so a failed refresh leaves the page
  // standing. If both failed, the restrictions come first, and a retry asks only for the one
  // found.
  const failed = [restrictionsQuery, schemaQuery].find(({ data, isError }) => !data && isError);

  if (failed) {
    return (
      <SettingsPage>
        <ErrorState
          title="Failed to load restrictions"
          error={failed.error}
          onRetry={() => void failed.refetch()}
          isRetrying={failed.isFetching}
          analyticsCategory="org-restrictions"
          className="w-full py-20"
        />
      </SettingsPage>
    );
  }
  // `isReady` is a plain boolean from which TypeScript learns nothing about `restrictions`, hence
  // the check of both.
  return (
    <SettingsPage>
      <RestrictionsSectionTitle
        setting={entries.organization}
        isReady={isReady}
        isForAdmins
        description="What Korvel can do on its own in connected apps, for everyone in the organization. People themselves are never limited."
      />
      {restrictions && isReady ? (
        <OrganizationEditor restrictions={restrictions} disabledReason={disabledReason} />
      ) : (
        <EditorSkeleton />
      )}
      <GroupRestrictionsSection
        disabledReason={disabledReason}
        selectedGroupId={groupId}
        defaultPolicy={restrictions?.policy}
        groupList={groupList}
        isReady={isReady}
      />
      {restrictions && isReady && (
        <DefaultAutomationRestrictions restrictions={restrictions} disabledReason={disabledReason} />
      )}
    </SettingsPage>
  );
}

interface OrganizationEditorProps {
  readonly restrictions: OrganizationRestrictions;
  readonly disabledReason: string | null;
}

/**
 * A component of its own, so that its state hook first runs when the restrictions have been
 * loaded.
 */
function OrganizationEditor({ restrictions: { policy }, disabledReason }: OrganizationEditorProps) {
  const editor = useOrgRestrictionsState(policy, "policy", null, Boolean(policy));
  return <RestrictionsEditorCard {...editor} rawRestrictions={policy} disabledReason={disabledReason} />;
}

/**
 * Fades in after 300 milliseconds, so a quick answer replaces it before it is seen.
 */
function EditorSkeleton() {
  return (
    <div className="w-full transition-opacity delay-300 starting:opacity-0">
      <Skeleton className="h-22 w-full rounded-[10px]" />
    </div>
  );
}
