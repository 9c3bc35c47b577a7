/*
 * Shows the organisation's credit usage to admins and a notice to everybody else. The check is
 * made above `UsageOverview`, which therefore isn't mounted for others and sends none of its
 * reads.
 */
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { UsageOverview } from "./usage-overview";

/** What the organisation's credits are used for, told to its admins. */
export function UsagePage() {
  usePageTitle("Usage");
  // Stands below `usePageTitle`, so that the title is set for both outcomes and the hooks run in
  // the same order on each render.
  if (!useIsOrgAdmin()) return <UsageAdminRequired />;
  return (
    <SettingsPage topbarTitle="Usage">
      <SettingsSectionTitle title="Usage" description="Credit allocation and consumption details." />
      <UsageOverview />
    </SettingsPage>
  );
}

/**
 * Keeps the frame and heading of the full page, so that the reason stands where the numbers would
 * be.
 */
function UsageAdminRequired() {
  return (
    <SettingsPage topbarTitle="Usage">
      <SettingsSectionTitle title="Usage" />
      <SettingsSectionContent className="flex-row items-center gap-3 py-4">
        <IconTile icon="IconLock" />
        <div className="flex min-w-0 flex-col gap-1">
          <p className="font-medium text-sm">Admin access required</p>
          <p className="text-pretty text-secondary-foreground text-xs">
            Only admins can view billing and usage for your organization.
          </p>
        </div>
      </SettingsSectionContent>
    </SettingsPage>
  );
}
