/*
 * Shows one row for the microphone and one for the computer's sound, each with a control that fits
 * its permission. A single hook holds both statuses. Each control gets its own and reports a
 * change back under the same key, so the shared state stays the one source for both rows.
 */
import { AudioCapturePermissionControl } from "@/client/things/recording/permissions/audio-capture-permission-control";
import { DefaultInputDeviceControl } from "@/client/things/recording/permissions/default-input-device-control";
import { useRecordingPermissions } from "@/client/things/recording/permissions/use-recording-permissions";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";

/** Whether the client may hear the user, and what the computer plays. */
export function RecordingPermissionRows() {
  // While there are no permissions yet, both controls are given null in place of a status.
  const { permissions, setPermission } = useRecordingPermissions();
  return (
    <>
      <SettingsRow setting={entries.microphone} Icon="IconMicrophone">
        <DefaultInputDeviceControl
          permissionStatus={permissions?.microphone ?? null}
          onPermissionStatusChanged={(state) => setPermission("microphone", state)}
        />
      </SettingsRow>
      <SettingsRow setting={entries.audioCapture} Icon="IconHeadphones">
        <AudioCapturePermissionControl
          permissionStatus={permissions?.audioCapture ?? null}
          onPermissionStatusChanged={(state) => setPermission("audioCapture", state)}
        />
      </SettingsRow>
    </>
  );
}
