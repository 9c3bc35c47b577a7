/*
 * Builds the transcription manager together with what it leans on: the open recordings, a
 * permission checker and a source of sound chosen by platform. The Windows relay is built and
 * returned everywhere, but the manager captures through it only on Windows; elsewhere it uses the
 * platform's sound.
 */
import { RecordingPermissionChecker } from "@/host/meetings/bridge/recording-permissions";
import { WindowsAudioCaptureRelay } from "@/host/meetings/bridge/windows-audio-capture-relay";
import {
  createTranscriptionManager,
  type TranscriptionManagerOptions,
} from "@/host/meetings/session/create-transcription-manager";
import { OpenRecordings } from "@/host/meetings/session/open-recordings";
import type { RecordingNeighbours } from "@/host/meetings/session/recording-neighbours";
import type { SettingsStore } from "@/host/settings/settings-store";

/** What records meetings, and what hears them: the machine itself or, on Windows, the page of the pill. */
export function createRecordingRooms({
  neighbours,
  settings,
  activeUserId,
  ...options
}: Omit<TranscriptionManagerOptions, "capture" | "permissions" | "neighbours" | "openRecordings"> & {
  readonly neighbours: RecordingNeighbours;
  readonly settings: SettingsStore;
  readonly activeUserId: () => string | undefined;
}) {
  const { platform, logger, client } = options;
  const { log, crashReports } = logger;
  const { clock } = platform;
  const openRecordings = new OpenRecordings({ clock, client, settings, crashReports, activeUserId });
  const isWindows = platform.system.name === "windows";
  const windowsAudio = new WindowsAudioCaptureRelay({
    // The browser of the page takes the echo out already.
    getNativeWindowsAecClient: () => undefined,
    isWindows: () => isWindows,
    logWarn: log.warn,
    logError: log.error,
    // Wrapped so that the method keeps its object; the two log functions above are passed bare and
    // must work without theirs.
    captureException: (error) => crashReports.captureException(error),
    clock,
  });
  // The function reads a constant that is declared further down. It may be called once the manager
  // exists; a call from within the checker's constructor would throw a ReferenceError.
  const permissions = new RecordingPermissionChecker(
    platform,
    log,
    () => transcriptionManager.ongoingRecording !== null,
  );
  const transcriptionManager = createTranscriptionManager({
    ...options,
    capture: isWindows ? windowsAudio : platform.sound,
    permissions,
    neighbours,
    openRecordings,
  });
  return { transcriptionManager, openRecordings, permissions, windowsAudio, neighbours };
}
