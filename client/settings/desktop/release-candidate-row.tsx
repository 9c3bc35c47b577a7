/*
 * Draws the switch for release-candidate builds, with its state and its setter taken from the
 * release channel hook. Who isn't eligible sees no row at all. In the desktop app the row also
 * explains what switching off leaves in place.
 */
import { isDesktopApp } from "@/client/core/device/device";
import { useReleaseChannel } from "@/client/core/updates/release-channel";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";

/**
 * Used for the row's htmlFor and the switch's id, which have to match for the label to work the
 * switch.
 */
const SWITCH_ID = "release-candidate-switch";

const DESKTOP_DESCRIPTION =
  "Load release-candidate builds early. Turning this off stops future release-candidate updates but never downgrades the installed version. An update already downloaded by the system may still install on restart.";

/** For those who may have builds before everybody else. */
export function ReleaseCandidateRow() {
  const { eligible, optedIn, setOptedIn } = useReleaseChannel();
  if (!eligible) return null;
  return (
    <SettingsRow
      setting={entries.releaseCandidate}
      subTitle={isDesktopApp() ? DESKTOP_DESCRIPTION : undefined}
      Icon="IconArrowUp"
      htmlFor={SWITCH_ID}
    >
      <SettingsSwitch
        id={SWITCH_ID}
        analyticsId="release-candidate"
        checked={optedIn}
        onChange={setOptedIn}
      />
    </SettingsRow>
  );
}
