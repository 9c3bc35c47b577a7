/*
 * Binds the general shortcut recorder to the host's global-ask shortcut. It supplies the bridge
 * calls, the texts and the default keys, and leaves the rest to the recorder.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isWindowsUserAgent } from "@/client/core/device/device";
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";
import { ShortcutRecorder } from "./shortcut-recorder";
import type { ShortcutSettingsApi } from "./use-shortcut-settings";

/**
 * Stays the same object between renders, since it is made outside the component.
 */
const api: ShortcutSettingsApi = {
  getStatus: () => appBridge.invoke("get-global-ask-shortcut-status"),
  onStatusChanged: (listener) => appBridge.on("global-ask-shortcut-status-changed", listener),
  updateSettings: (settings) => appBridge.invoke("set-global-ask-shortcut-settings", settings),
};

/** The keys that open the quick-ask window. */
export function QuickAskShortcutRow() {
  // The default is also what Reset puts back: Alt+S on Windows, Alt+Shift+S elsewhere.
  return (
    <ShortcutRecorder
      rowId="global-ask-shortcut"
      setting={entries.askKorvelShortcut}
      icon="IconAtom"
      defaultAccelerator={isWindowsUserAgent() ? "Alt+S" : "Alt+Shift+S"}
      api={api}
    />
  );
}
