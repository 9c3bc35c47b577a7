/*
 * Builds the settings page of the client itself, whose rows differ by platform and by what is open
 * to the person. Two kinds of gate decide on a row: the visibility rules, asked with the features
 * and the user, and `PlatformSwitch`, which picks content for desktop, Mac or browser. Theme and
 * release candidate pass through neither of them here. Below the rows, the desktop gets its
 * recording section, where a browser gets the card about the desktop app.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PlatformSwitch } from "@/client/kit/platform-switch";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";
import {
  buildSettingsVisibilityContext,
  isSettingVisible,
} from "@/client/things/setting/search-entries/setting-rules";
import { ComputerUseSettingsCard } from "./computer-use/computer-use-settings-card";
import { DesktopAppPromoCard } from "./desktop-app-promo-card";
import { MissionControlRow } from "./host/mission-control-row";
import { OpenAtLoginRow } from "./host/open-at-login-row";
import { MeetingRecordingSettings } from "./recording/meeting-recording-settings";
import { RecordingPermissionRows } from "./recording/recording-permission-rows";
import { ReleaseCandidateRow } from "./release-candidate-row";
import { MeetingJoinShortcutRow } from "./shortcuts/meeting-join-shortcut-row";
import { QuickAskShortcutRow } from "./shortcuts/quick-ask-shortcut-row";
import { ThemeSelect } from "./theme/theme-select";

/**
 * Each of these two ids links a row's label to its control and has to be the same in both places.
 */
const THEME_ID = "theme-select";
const RAIL_LABELS_ID = "navigation-rail-labels";

/** What belongs to this client rather than to the person's account. */
export function AppSettingsPage() {
  usePageTitle("App Settings");
  // The state of the rail labels lives in the sidebar's context, so the switch and the sidebar
  // can't disagree, and the page has to be rendered within that context.
  const { showNavigationRailLabels, setShowNavigationRailLabels } = useSidebar();
  const { features } = useFeaturesConfig();
  const { user } = useSession();
  // Built once for each render and shared by all the visibility checks below, so every row is
  // judged by the same features and user.
  const context = buildSettingsVisibilityContext(features, user);
  // A row whose rule says no isn't mounted at all, so its hooks don't run either. The same goes
  // for what is handed to `PlatformSwitch`: these are only elements, and React runs a component
  // such as `RecordingSection` only once its element is really rendered.
  return (
    <SettingsPage>
      <SettingsSectionTitle title="App Settings" description="Configure your app settings." />
      <SettingsSectionContent>
        <SettingsRow setting={entries.theme} Icon="IconSun" htmlFor={THEME_ID}>
          <ThemeSelect id={THEME_ID} />
        </SettingsRow>
        {isSettingVisible(entries.navigationRailLabels, context) && (
          <SettingsRow
            setting={entries.navigationRailLabels}
            Icon="IconSidebarSimpleLeftSquare"
            htmlFor={RAIL_LABELS_ID}
          >
            <SettingsSwitch
              id={RAIL_LABELS_ID}
              analyticsId={RAIL_LABELS_ID}
              checked={showNavigationRailLabels}
              onChange={setShowNavigationRailLabels}
            />
          </SettingsRow>
        )}
        {isSettingVisible(entries.askKorvelShortcut, context) && <QuickAskShortcutRow />}
        {isSettingVisible(entries.meetingJoinShortcut, context) && <MeetingJoinShortcutRow />}
        {isSettingVisible(entries.missionControl, context) && <MissionControlRow />}
        <PlatformSwitch
          desktop={
            <>
              <RecordingPermissionRows />
              <OpenAtLoginRow />
            </>
          }
        />
        <PlatformSwitch mac={<ComputerUseSettingsCard />} />
        <ReleaseCandidateRow />
      </SettingsSectionContent>
      <PlatformSwitch desktop={<RecordingSection />} browser={<DesktopAppPromoCard />} />
    </SettingsPage>
  );
}

/**
 * Has its own heading and brings its own top margin, as it stands beside the main group of rows
 * and not in it.
 */
function RecordingSection() {
  return (
    <section className="mt-4 flex w-full flex-col gap-4">
      <SettingsSectionTitle
        title="Recording"
        description="Manage meeting detection and recording behavior."
      />
      <SettingsSectionContent>
        <MeetingRecordingSettings />
      </SettingsSectionContent>
    </section>
  );
}
