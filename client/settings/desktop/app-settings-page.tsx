import { useFeaturesConfig } from "@/client/core/features/features-store";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Icon } from "@/client/kit/icons/icon";
import { PlatformSwitch } from "@/client/kit/platform-switch";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { SettingsPage } from "@/client/settings/layout/settings-page";
import { SettingsRow } from "@/client/settings/layout/settings-row";
import { SettingsSectionContent, SettingsSectionTitle } from "@/client/settings/layout/settings-section";
import { SettingsSwitch } from "@/client/settings/layout/settings-switch";
import { appSettingsSearchEntries as entries } from "@/client/settings/search-entries/app";
import { ComputerUseSettingsCard } from "./computer-use/computer-use-settings-card";
import { ThemeSelect } from "./theme/theme-select";

const THEME_ID = "theme-select";
const RAIL_LABELS_ID = "navigation-rail-labels";

/** What belongs to this client rather than to the person's account. */
export function AppSettingsPage() {
  usePageTitle("App Settings");
  const { showNavigationRailLabels, setShowNavigationRailLabels } = useSidebar();
  const hasNavigationRail = useFeaturesConfig().features.navigation_rail === true;
  return (
    <SettingsPage>
      <SettingsSectionTitle title="App Settings" description="Configure your app settings." />
      <SettingsSectionContent>
        <SettingsRow setting={entries.theme} Icon={SunIcon} htmlFor={THEME_ID}>
          <ThemeSelect id={THEME_ID} />
        </SettingsRow>
        {hasNavigationRail && (
          <SettingsRow setting={entries.navigationRailLabels} Icon={SidebarIcon} htmlFor={RAIL_LABELS_ID}>
            <SettingsSwitch
              id={RAIL_LABELS_ID}
              analyticsId={RAIL_LABELS_ID}
              checked={showNavigationRailLabels}
              onChange={setShowNavigationRailLabels}
            />
          </SettingsRow>
        )}
        <PlatformSwitch mac={<ComputerUseSettingsCard />} />
      </SettingsSectionContent>
    </SettingsPage>
  );
}

function SunIcon({ className }: { readonly className?: string }) {
  return <Icon name="IconSun" className={className} />;
}

function SidebarIcon({ className }: { readonly className?: string }) {
  return <Icon name="IconSidebarSimpleLeftSquare" className={className} />;
}
