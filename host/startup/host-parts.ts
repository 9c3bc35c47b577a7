import {
  absentTranscriptionManager,
  type TranscriptionManager,
} from "@/host/meetings/session/transcription-manager";
import type { UserEventTargets } from "@/host/user-events/handle-user-event";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";

/** The rooms of the host that start and stop with it, as far as that goes. */
export interface HostParts {
  readonly menuBarTray: { init(): void; setMenuBarMeetingsEnabled(enabled: boolean): void };
  readonly notificationWindow: { init(): void; isVisible(): boolean };
  readonly transcriptionWindow: { init(): void; isFocused(): boolean; handleTabWindowFocusChange(): void };
  readonly transcriptionManager: TranscriptionManager;
  readonly computerUseService: UserEventTargets["computerUseService"] & {
    /** Given while a chat controls the desktop. */
    getActivity(): ComputerUseActivity | null;
    /** Rejects while nobody confirms that the control has ended. */
    stop(): Promise<unknown>;
    /** Resolves only once the control of the desktop has verifiably ended. */
    shutdown(): Promise<void>;
    resumeAfterShutdown(): void;
    checkPermissionsAtStart(): void;
  };
  startMicrophoneMonitor(): { stop(): void };
  startCalendarSync(): void;
}

/** What holds where a build leaves a room out: nothing records and nothing is controlled, so nothing must stop. */
export const absentParts: HostParts = {
  menuBarTray: { init() {}, setMenuBarMeetingsEnabled() {} },
  notificationWindow: { init() {}, isVisible: () => false },
  transcriptionWindow: { init() {}, isFocused: () => false, handleTabWindowFocusChange() {} },
  transcriptionManager: absentTranscriptionManager,
  computerUseService: {
    async handleNotification() {},
    async settleTurn() {},
    getActivity: () => null,
    async stop() {},
    async shutdown() {},
    resumeAfterShutdown() {},
    checkPermissionsAtStart() {},
  },
  startMicrophoneMonitor: () => ({ stop() {} }),
  startCalendarSync() {},
};
