/*
 * Lays out the debug page as a column of cards for looking at data, setting up states and sending
 * messages by hand. Data comes in from two sides: the route's loader gives the app's paths, and
 * the features config gives the meeting applications for the notification tester. Some buttons
 * write a storage key, which shows after a refresh, and others send a message to the desktop host.
 * `PlatformSwitch` separates the cards for a browser from those for the desktop client.
 */
import { useLoaderData } from "@tanstack/react-router";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { TEST_CALL_COMPLETED_KEY } from "@/client/core/storage/keys";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { desktopAppPromptDismissedKey } from "@/client/core/ui/desktop-offers";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { PlatformSwitch } from "@/client/kit/platform-switch";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsSectionTitle } from "@/client/things/setting/layout/settings-section";
import { env } from "@/shared/env/page-env";
import { DebugSection } from "./debug-section";
import { DeepLinkForm } from "./deep-link-form";
import { EnvOverridesPanel } from "./env/env-overrides-panel";
import { NotificationWindowTester } from "./notification-window-tester";
import { OnceButton } from "./once-button";
import { ToastTester } from "./toast-tester";
import { WebUpdateSimulator } from "./web-update-simulator";

/** Shows those who make Korvel what the client works with, and leads it into states that are hard to reach. */
export function DebugPage() {
  usePageTitle("Debug");
  // Not tied to one route, so the data may be missing. `appData` is therefore read with `?.`, and
  // the metadata box then stays empty.
  const debugData = useLoaderData({ strict: false });
  // Without a list in the config the tester gets an empty one, and its application choice offers
  // just "None".
  const { microphone_activity_processes: meetingApps = [] } = useFeaturesConfig().config;
  // The web update card needs both a build that is not production and a browser. `DeepLinkForm`
  // stands outside the switches because it locks itself in a browser. The overlay's dismissal is
  // cleared by writing null, while the demo call is marked as not completed with false. The
  // consent reminder needs no event or application, so it is sent straight from here and not
  // through the tester.
  return (
    <SettingsPage>
      <SettingsSectionTitle title="Debug" />
      <DebugSection title="Metadata">
        <pre className="min-h-10 w-full overflow-x-auto rounded-md bg-accent p-3 font-mono text-xs">
          {JSON.stringify(debugData?.appData, null, 2)}
        </pre>
      </DebugSection>
      <DebugSection title="Onboarding">
        <AppLink
          to="/onboarding"
          search={{ forceOrgSetup: true }}
          variant="primary"
          size="sm"
          disableIntercept
        >
          Open onboarding
        </AppLink>
      </DebugSection>
      <DebugSection title="Download App Overlay">
        <OnceButton
          label="Clear dismiss (re-show overlay)"
          doneLabel="Dismiss cleared"
          note="Refresh the page to see the overlay"
          onClick={() => setStorageItem({ key: desktopAppPromptDismissedKey, value: null })}
        />
      </DebugSection>
      {!env.PROD && <PlatformSwitch browser={<WebUpdateSimulator />} />}
      <PlatformSwitch
        desktop={
          <DebugSection title="Demo Call Banner">
            <OnceButton
              label="Re-enable demo call banner"
              doneLabel="Banner re-enabled"
              note="Refresh the home page to see the banner"
              onClick={() => setStorageItem({ key: TEST_CALL_COMPLETED_KEY, value: false })}
            />
          </DebugSection>
        }
      />
      <DeepLinkForm />
      <PlatformSwitch
        desktop={
          <>
            <NotificationWindowTester meetingApps={meetingApps} />
            <DebugSection title="Recording consent reminder">
              <Button
                variant="outline"
                size="sm"
                onClick={() =>
                  appBridge.send("notification-window:open", { type: "recording-consent-reminder" })
                }
              >
                Show consent reminder
              </Button>
            </DebugSection>
          </>
        }
      />
      <ToastTester />
      <EnvOverridesPanel />
    </SettingsPage>
  );
}
