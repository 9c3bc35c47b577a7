/*
 * Draws the row that switches Computer Use on and, while it is on, the two macOS permissions it
 * needs. State and actions come from `useComputerUseSettings`; the components keep no state of
 * their own and show what the host last answered. A click goes to the host, and the switch moves
 * once the answer has come back. Errors and permission rows share the space below the switch.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import type { ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";
import { ComputerUsePermissionRow } from "./computer-use-permission-row";
import { useComputerUseSettings } from "./use-computer-use-settings";

const SWITCH_ID = "computer-use-switch";

/** Whether the assistant may work this computer, for the desktop client on macOS. */
export function ComputerUseSettingsCard() {
  // A flag that is missing counts as not offered.
  const isOffered = useFeaturesConfig().features.local_computer_use === true;
  // The hook sits in the inner component, so a client without the feature doesn't ask the host for
  // these settings.
  return isOffered && <ComputerUseRow />;
}

function ComputerUseRow() {
  const computerUse = useComputerUseSettings();
  const { settings, error, isSwitching, requested } = computerUse;
  // Null hides the permission rows: before the first answer, while the switch is off, or when the
  // host sent none.
  const permissions = settings?.enabled ? settings.permissions : null;
  // The switch is locked without settings, so a failed first load shows it off and unusable beside
  // the error until a later load succeeds. It is also locked while a permission is being
  // requested, which keeps the two kinds of change from overlapping.
  return (
    <SettingsRow
      label="Computer use"
      subTitle="Let Korvel control apps on your computer"
      Icon="IconMacbook"
      htmlFor={SWITCH_ID}
      below={
        (error || permissions) && (
          <div className="flex flex-col gap-3">
            {error && (
              <p role="alert" className="text-pretty text-destructive text-xs">
                {error}
              </p>
            )}
            {permissions && <PermissionRows {...computerUse} permissions={permissions} />}
          </div>
        )
      }
    >
      <SettingsSwitch
        id={SWITCH_ID}
        analyticsId="computer-use"
        checked={settings?.enabled ?? false}
        disabled={!settings || isSwitching || requested !== null}
        onChange={computerUse.setEnabled}
      />
    </SettingsRow>
  );
}

type PermissionRowsProps = Pick<
  ReturnType<typeof useComputerUseSettings>,
  "requested" | "isRestarting" | "requestPermission" | "restart"
> & { readonly permissions: NonNullable<ComputerUseSettings["permissions"]> };

function PermissionRows({
  permissions,
  requested,
  isRestarting,
  requestPermission,
  restart,
}: PermissionRowsProps) {
  // One request runs at a time: `requested` disables both rows, while `isWorking` marks the one
  // concerned. Screen Recording also waits for Accessibility, and gets a restart action only when
  // the host says that one is required.
  const { accessibility, screenRecording, screenRecordingRestartRequired } = permissions;
  return (
    <div className="flex flex-col divide-y divide-border rounded-md border border-border px-3">
      <ComputerUsePermissionRow
        title="Accessibility"
        description="Allows Korvel to control app interfaces"
        isAllowed={accessibility}
        isWorking={requested === "accessibility"}
        disabled={requested !== null}
        onRequest={() => requestPermission("accessibility")}
      />
      <ComputerUsePermissionRow
        title="Screen Recording"
        description={describeScreenRecording(permissions)}
        isAllowed={screenRecording}
        isWorking={requested === "screen-recording"}
        disabled={requested !== null || isRestarting || !accessibility}
        onRequest={() => requestPermission("screen-recording")}
        onRestart={screenRecordingRestartRequired ? restart : undefined}
      />
    </div>
  );
}

function describeScreenRecording({
  accessibility,
  screenRecordingRestartRequired,
}: PermissionRowsProps["permissions"]): string {
  // The restart note wins over the rest, even when Accessibility is not allowed.
  if (screenRecordingRestartRequired) {
    return "After enabling Screen Recording in System Settings, restart Korvel to finish";
  }
  const purpose = "Allows Korvel to see where to click";
  // Without Accessibility this gives "Allows Korvel to see where to click. Set up Accessibility
  // first", which explains the disabled row.
  return accessibility ? purpose : `${purpose}. Set up Accessibility first`;
}
