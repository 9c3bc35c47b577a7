/*
 * Renders the rows of the permissions card and joins each to the place where its choice is kept.
 * Microphone and audio capture come from the parent, and their controls report a new status back
 * through setPermission, so whatever else the parent draws from it changes too. Opening at login
 * is read and written through a hook of its own, and the language is saved on the user.
 */
import { useOpenAtLogin } from "@/client/settings/desktop/host/use-open-at-login";
import { TranscriptionLanguageSelect } from "@/client/things/model/languages/transcription-language-select";
import { AudioCapturePermissionControl } from "@/client/things/recording/permissions/audio-capture-permission-control";
import { DefaultInputDeviceControl } from "@/client/things/recording/permissions/default-input-device-control";
import type { useRecordingPermissions } from "@/client/things/recording/permissions/use-recording-permissions";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import type { UserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { PermissionRow } from "./permission-row";

/**
 * Goes to the row as htmlFor and to the switch as its id, which is what ties the label to it. It
 * is the analytics id as well, so a new value also changes what is reported.
 */
const LOGIN_SWITCH_ID = "open-at-login-switch";
const LANGUAGE_ID = "onboarding-transcription-language";

/**
 * Takes in the hook's whole result, so the parent can spread it in and use the same permissions
 * for its heading.
 */
type PermissionRowsProps = ReturnType<typeof useRecordingPermissions> &
  Pick<UserAndOrgSettings, "user" | "setUser">;

/** What the desktop client asks for before the first meeting. */
export function PermissionRows({ permissions, setPermission, user, setUser }: PermissionRowsProps) {
  // While the value is undefined the row has no switch; false draws one that is off, and only true
  // colours the row.
  const openAtLogin = useOpenAtLogin();
  // A chosen language lights the icon alone: isGranted is left at false, so the row keeps its
  // plain background.
  const language = user.default_transcription_language ?? null;
  // As long as permissions is missing, both controls get null for a status and their rows stay
  // uncoloured.
  return (
    <>
      <PermissionRow
        icon="IconMicrophone"
        label="Microphone"
        subtitle="Korvel uses your default microphone."
        isGranted={permissions?.microphone === "granted"}
      >
        <DefaultInputDeviceControl
          permissionStatus={permissions?.microphone ?? null}
          onPermissionStatusChanged={(state) => setPermission("microphone", state)}
        />
      </PermissionRow>
      <PermissionRow
        icon="IconHeadphones"
        label="Audio capture"
        subtitle="Korvel transcribes audio from your meetings."
        isGranted={permissions?.audioCapture === "granted"}
      >
        <AudioCapturePermissionControl
          permissionStatus={permissions?.audioCapture ?? null}
          onPermissionStatusChanged={(state) => setPermission("audioCapture", state)}
        />
      </PermissionRow>
      <PermissionRow
        icon="IconMacbook"
        label="Open at login"
        subtitle="Launch Korvel automatically when you log in."
        isGranted={openAtLogin.value === true}
        htmlFor={LOGIN_SWITCH_ID}
      >
        {openAtLogin.value !== undefined && (
          <SettingsSwitch
            id={LOGIN_SWITCH_ID}
            analyticsId={LOGIN_SWITCH_ID}
            checked={openAtLogin.value}
            onChange={openAtLogin.change}
          />
        )}
      </PermissionRow>
      <PermissionRow
        icon="IconGlobus"
        label="Transcription language"
        subtitle="Choose your default language for transcribing meetings."
        isIconGranted={language !== null}
        htmlFor={LANGUAGE_ID}
      >
        <TranscriptionLanguageSelect
          id={LANGUAGE_ID}
          value={language}
          onChange={(default_transcription_language) => void setUser({ default_transcription_language })}
        />
      </PermissionRow>
    </>
  );
}
