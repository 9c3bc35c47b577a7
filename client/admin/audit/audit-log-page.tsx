/*
 * Draws the audit log settings page, with one view for admins and a locked notice for everybody
 * else. For admins, the filters live in the address: they are read from the search parameters,
 * handed to the events table, and written back by navigating, so the table gets its new filters
 * through the router and not from local state. Below the events come the API tokens with a button
 * to create one, and then the instructions for pulling events.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { AuditEventsTable } from "./events/audit-events-table";
import type { AuditEventFilters } from "./filters/audit-events-filter-bar";
import { ApiTokensList } from "./tokens/api-tokens-list";
import { AuditPullInstructions } from "./tokens/audit-pull-instructions";
import { CreateApiTokenButton } from "./tokens/create-api-token-dialog";

/** What happened in the organisation, and how its log systems read along. */
export function AuditLogPage() {
  usePageTitle("Audit log");
  // Decides what is mounted, not just what is visible: for others AuditLogSections isn't rendered,
  // so the events and tokens inside it aren't asked for. The title and its badge stand in both
  // cases.
  const isAdmin = useIsOrgAdmin();
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Audit log <AdminBadge access="view" />
          </>
        }
        description="Generate API tokens for external logging systems to pull your organization's audit events."
      />
      {isAdmin ? (
        <AuditLogSections />
      ) : (
        <SettingsSectionContent>
          <EmptyState
            icon="IconLock"
            title="Only admins can view the audit log"
            description="Ask an admin in your organization to view audit events or manage API tokens."
          />
        </SettingsSectionContent>
      )}
    </SettingsPage>
  );
}

/**
 * A component of its own so that its hooks run only once the admin check in AuditLogPage has
 * passed.
 */
function AuditLogSections() {
  // With strict off, the parameters aren't tied to one route and may be missing, hence the empty
  // lists below. Missing dates stay undefined, which the table takes as its default range.
  const search = useSearch({ strict: false });
  const navigate = useNavigate();
  const filters: AuditEventFilters = {
    eventTypes: search.event_type ?? [],
    userIds: search.user_id ?? [],
    sentAtFrom: search.sent_at_from,
    sentAtTo: search.sent_at_to,
  };
  // Writes a full set of filters to the address. Empty lists become undefined, so "no kinds
  // chosen" has one form there: clearing the last kind gives event_type undefined, which is read
  // back as an empty list. Replacing the history entry means that Back leaves the page instead of
  // undoing filters one by one. The lists are copied because AuditEventFilters holds them as
  // readonly.
  const showFiltered = ({ eventTypes, userIds, sentAtFrom, sentAtTo }: AuditEventFilters) =>
    void navigate({
      to: "/settings/org/audit-log",
      replace: true,
      search: {
        event_type: eventTypes.length > 0 ? [...eventTypes] : undefined,
        sent_at_from: sentAtFrom,
        sent_at_to: sentAtTo,
        user_id: userIds.length > 0 ? [...userIds] : undefined,
      },
    });
  return (
    <>
      <SettingsSectionContent className="px-0">
        <AuditEventsTable filters={filters} onFiltersChange={showFiltered} />
      </SettingsSectionContent>
      <SectionGap />
      <SettingsSectionTitle
        title="Audit API tokens"
        description="Each audit API token grants read-only access to your audit log. Treat them like passwords."
      />
      <SettingsSectionContent className="px-0">
        <ApiTokensList />
        <div className="p-4">
          <CreateApiTokenButton />
        </div>
      </SettingsSectionContent>
      <SectionGap />
      <SettingsSectionTitle
        title="Pulling events into your SIEM"
        description="Authenticate with an API token and follow the cursor to ingest events."
      />
      <SettingsSectionContent>
        <AuditPullInstructions />
      </SettingsSectionContent>
    </>
  );
}

/** Between a card and the next section's title there is more room than between a title and its card. */
function SectionGap() {
  // The div has no height of its own. Any room comes from the spacing that the layout around it
  // puts between its children, so it must stay a direct sibling of the sections.
  return <div aria-hidden />;
}
