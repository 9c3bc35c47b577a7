/*
 * Shows the services to import from and the earlier imports, or leaves the place to the child
 * route when the address holds a provider id.
 */
import { Outlet, useParams } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsSectionTitle, SettingsSubsection } from "@/client/things/setting/layout/settings-section";
import { ImportProvidersList } from "./import-providers-list";
import { PreviousImports } from "./runs/previous-imports";

/** Where meetings of other services are imported or, at an address below, the page of one such service. */
export function MeetingImportsPage() {
  // Without strict the params of the matched address are read, so an id that belongs to the route
  // below is seen here too.
  const providerId = useParams({ strict: false, select: ({ providerId }) => providerId });
  return providerId === undefined ? <MeetingImports /> : <Outlet />;
}

function MeetingImports() {
  // Set here and not in the parent, so it isn't set while a provider's page sets its own title.
  usePageTitle("Import");
  return (
    <SettingsPage>
      <SettingsSectionTitle title="Import" />
      <SettingsSubsection
        title="Import assistant"
        description="If you use another service to record meetings, this tool will create a copy of them in Korvel."
      >
        <ImportProvidersList />
      </SettingsSubsection>
      <SettingsSubsection title="Previous imports">
        <PreviousImports />
      </SettingsSubsection>
    </SettingsPage>
  );
}
