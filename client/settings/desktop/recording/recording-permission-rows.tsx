import { appBridge } from "@/client/core/bridge/app-bridge";
import { useWindowFocus } from "@/client/core/ui/use-window-focus";
import { AudioCapturePermissionControl } from "@/client/meetings/permissions/audio-capture-permission-control";
import { DefaultInputDeviceControl } from "@/client/meetings/permissions/default-input-device-control";
import { useHostValue } from "@/client/settings/desktop/host/use-host-value";
import { SettingsRow } from "@/client/settings/layout/settings-row";
import { appSettingsSearchEntries as entries } from "@/client/settings/search-entries/app";

/** Whether the client may hear the user, and what the computer plays. */
export function RecordingPermissionRows() {
  const { value, read, take } = useHostValue(() => appBridge.invoke("get-permissions-status"));
  // The system's own settings may have changed meanwhile.
  useWindowFocus({ onFocus: read });
  const { microphone = null, audioCapture = null } = value ?? {};
  return (
    <>
      <SettingsRow setting={entries.microphone} Icon="IconMicrophone">
        <DefaultInputDeviceControl
          permissionStatus={microphone}
          onPermissionStatusChanged={(microphone) =>
            take({ microphone, audioCapture: audioCapture ?? "not-determined" })
          }
        />
      </SettingsRow>
      <SettingsRow setting={entries.audioCapture} Icon="IconHeadphones">
        <AudioCapturePermissionControl
          permissionStatus={audioCapture}
          onPermissionStatusChanged={(audioCapture) =>
            take({ audioCapture, microphone: microphone ?? "not-determined" })
          }
        />
      </SettingsRow>
    </>
  );
}
