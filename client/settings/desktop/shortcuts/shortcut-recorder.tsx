/*
 * Shows a shortcut of the host with controls to record, reset and switch it. The status comes from
 * one hook, and the controls save through its update, each passing only the field it changes. A
 * second hook listens for keys while recording and reports the end, which may or may not bring new
 * keys. Until there is a status, the row holds only a short text.
 */
import { useRef, useState } from "react";
import { isMacUserAgent } from "@/client/core/device/device";
import { acceleratorToDisplayKeys } from "@/client/core/shortcuts/accelerator";
import { Button } from "@/client/kit/buttons/button";
import type { IconName } from "@/client/kit/icons/registry";
import { Kbd } from "@/client/kit/keys/kbd";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import type { SettingsSearchEntry } from "@/client/things/setting/search-entries/settings-search-entry";
import type { ShortcutStatus } from "@/shared/bridge/payloads/shortcuts";
import { useRecordedKeys } from "./use-recorded-keys";
import { type ShortcutSettingsApi, useShortcutSettings } from "./use-shortcut-settings";

interface ShortcutRecorderProps {
  /** What the ids of its controls begin with. */
  readonly rowId: string;
  readonly setting: SettingsSearchEntry;
  readonly icon: IconName;
  /**
   * Compared with the status as a string, so it must be spelled the way the host spells
   * accelerators.
   */
  readonly defaultAccelerator: string;
  readonly api: ShortcutSettingsApi;
}

/** Keys that work in every program: switched on and off, recorded anew, or put back. */
export function ShortcutRecorder({ rowId, setting, icon, defaultAccelerator, api }: ShortcutRecorderProps) {
  const { status, hasFailed, update } = useShortcutSettings(api);
  const [isRecording, setIsRecording] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  // Called before the early return below, since React needs the same hooks in the same order on
  // every render.
  useRecordedKeys({
    isRecording,
    button,
    onEnd(key) {
      // Recording ends whatever the outcome; only the check below decides whether something is
      // saved.
      setIsRecording(false);
      // With Alt+Shift+S stored, pressing Alt+Shift+S again ends the recording and sends nothing.
      if (key.type === "accelerator" && key.accelerator !== status?.accelerator) {
        update({ accelerator: key.accelerator });
      }
    },
  });

  // A failure is told here only while there is no status; one that arrives later replaces the text
  // with the controls.
  if (!status) {
    return (
      <SettingsRow setting={setting} Icon={icon}>
        <span role="status" className="text-secondary-foreground text-xs">
          {hasFailed ? "Shortcut settings could not be loaded." : "Loading…"}
        </span>
      </SettingsRow>
    );
  }

  const { enabled, accelerator } = status;
  // While recording, the hint takes the place of the error, so the red is held back too. A
  // shortcut that isn't registered but has no error text isn't marked red.
  const isBroken = !isRecording && Boolean(status.registrationError);
  const switchId = `${rowId}-switch`;
  return (
    <SettingsRow
      setting={setting}
      Icon={icon}
      htmlFor={switchId}
      className={isBroken ? "text-destructive" : undefined}
      subTitle={
        <span role="status" className={isBroken ? "text-destructive" : undefined}>
          {isRecording ? recordingHint() : (describeStatus(status) ?? setting.description)}
        </span>
      }
    >
      <div className="flex items-center gap-2">
        <Button
          ref={button}
          variant="secondary"
          size="sm"
          className="gap-1"
          aria-pressed={isRecording}
          aria-label={describeButton(accelerator, isRecording)}
          disabled={!enabled}
          analyticsId={`${rowId}-record`}
          analyticsCategory="settings"
          onClick={() => setIsRecording(!isRecording)}
        >
          {isRecording ? "Press shortcut…" : <KeyCaps accelerator={accelerator} />}
        </Button>
        <Button
          variant="secondary"
          size="xs"
          disabled={!enabled || isRecording || accelerator === defaultAccelerator}
          focusableWhenDisabled
          analyticsId={`${rowId}-reset`}
          analyticsCategory="settings"
          onClick={() => update({ accelerator: defaultAccelerator })}
        >
          Reset
        </Button>
        <SettingsSwitch
          id={switchId}
          analyticsId={switchId}
          checked={enabled}
          onChange={(next) => {
            // Comes with the switch in either direction, so a recording under way can't save keys
            // for a shortcut that was just switched off.
            setIsRecording(false);
            update({ enabled: next });
          }}
        />
      </div>
    </SettingsRow>
  );
}

function KeyCaps({ accelerator }: { readonly accelerator: string }) {
  // The shown text is the React key as well, so one accelerator mustn't show the same key twice.
  return acceleratorToDisplayKeys(accelerator).map((key) => <Kbd key={key}>{key}</Kbd>);
}

function describeButton(accelerator: string, isRecording: boolean): string {
  // This label replaces the button's content for screen readers, so it has to name the keys
  // itself: Alt+Shift+K is read as "Alt Shift K" where keys are shown as words.
  return isRecording
    ? "Recording shortcut. Press a key combination, or Escape to cancel."
    : `Change shortcut. Current shortcut: ${acceleratorToDisplayKeys(accelerator).join(" ")}`;
}

function recordingHint(): string {
  return isMacUserAgent()
    ? "Press a shortcut with ⌘, ⌥, or ⌃. Esc to cancel."
    : "Press a shortcut with Ctrl, Alt, or Win. Esc to cancel.";
}

/** Why the keys do nothing; nothing while they work. */
function describeStatus({ registrationError, registered, enabled }: ShortcutStatus): string | undefined {
  // The host's own words come first, as they say the most. Undefined for a registered shortcut
  // makes the row fall back to the setting's description. Neither registered nor enabled gives
  // "Shortcut is disabled."
  if (registrationError) return registrationError;
  if (registered) return undefined;
  return enabled ? "Shortcut is enabled but not registered." : "Shortcut is disabled.";
}
