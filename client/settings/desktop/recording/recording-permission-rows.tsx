import { AudioCapturePermissionControl } from "@/client/meetings/permissions/audio-capture-permission-control";
import { DefaultInputDeviceControl } from "@/client/meetings/permissions/default-input-device-control";
import { useRecordingPermissions } from "@/client/meetings/permissions/use-recording-permissions";
import { SettingsRow } from "@/client/settings/layout/settings-row";
import { appSettingsSearchEntries as entries } from "@/client/settings/search-entries/app";

/** Whether the client may hear the user, and what the computer plays. */
export function RecordingPermissionRows() {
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
