import { useEffect, useState } from "react";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { ShortcutSettings, ShortcutStatus } from "@/shared/bridge/payloads/shortcuts";

/** How the host is asked for one of its shortcuts. */
export interface ShortcutSettingsApi {
  readonly getStatus: () => Promise<ShortcutStatus | undefined>;
  readonly onStatusChanged: (listener: (status: ShortcutStatus) => void) => () => void;
  readonly updateSettings: (settings: ShortcutSettings) => Promise<ShortcutStatus | undefined>;
}

/** Keys that work in every program, as the host has them registered. The api must stay the same object. */
export function useShortcutSettings(api: ShortcutSettingsApi) {
  const [status, setStatus] = useState<ShortcutStatus | null>(null);
  const [hasFailed, setHasFailed] = useState(false);

  useEffect(() => {
    // What is heard meanwhile is newer than the answer.
    let isAnswerNews = true;
    const stopListening = api.onStatusChanged((next) => {
      isAnswerNews = false;
      setStatus(next);
    });
    api.getStatus().then(
      (answer) => {
        if (answer && isAnswerNews) setStatus(answer);
      },
      (error) => {
        if (!isAnswerNews) return;
        setHasFailed(true);
        showErrorToast(error);
      },
    );
    return () => {
      isAnswerNews = false;
      stopListening();
    };
  }, [api]);

  return {
    /** Null until the host has told. */
    status,
    hasFailed,
    update(settings: ShortcutSettings): void {
      api.updateSettings(settings).then((answer) => answer && setStatus(answer), showErrorToast);
    },
  };
}
