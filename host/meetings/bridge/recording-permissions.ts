/*
 * Answers whether the client may record the computer's sound and the microphone. On Windows the
 * sound counts as granted and the microphone's state comes from the platform. On macOS a separate
 * checker program is run and the line it prints is parsed. The testing and asking methods for the
 * computer's sound first run a short capture there and then read the checker, so the probe has to
 * end before the check begins. Errors in these macOS steps are logged and turned into "unknown" or
 * false.
 */
import { existsSync } from "node:fs";
import { join } from "node:path";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import { runProgram } from "@/host/platform/run-program";
import { pause } from "@/host/platform/waiting";
import type { PermissionState, RecordingPermissions } from "@/shared/bridge/payloads/meetings";

/** Prints one line, such as "audioCapture:granted,microphone:denied". */
const CHECKER = "tcc-audio-capture-permission";
/** Where a development build leaves it, below the client's program files. */
const BUILT_CHECKER = join("build/Release", CHECKER);
const CHECKER_LIMIT_MS = 5000;
/** So long does a capture take to have the system settle what is undecided. */
const PROBE_MS = 1000;

/**
 * One object serves several failing paths, so whoever receives it must not change it.
 */
const UNKNOWN: RecordingPermissions = { audioCapture: "unknown", microphone: "unknown" };

type PermissionPlatform = Pick<
  Platform,
  "application" | "clock" | "permissions" | "programs" | "sound" | "system"
>;

/** What the system lets the client record. Each question gets an answer, whatever fails. */
export class RecordingPermissionChecker {
  readonly #platform: PermissionPlatform;
  readonly #log: Log;
  /**
   * A function and not a value, since the answer can change while a probe waits.
   */
  readonly #isRecording: () => boolean;

  constructor(platform: PermissionPlatform, log: Log, isRecording: () => boolean) {
    this.#platform = platform;
    this.#log = log;
    this.#isRecording = isRecording;
  }

  async getRecordingPermissions(): Promise<RecordingPermissions> {
    this.#log.info("Getting media permissions status...");
    // Systems other than Windows and macOS go this way too, and get UNKNOWN from the check below.
    if (!this.#isWindows()) return this.checkMacRecordingPermissions();
    const access = this.#platform.permissions.systemAccess("microphone");
    // The platform's "not-asked" is called "not-determined" in the pages' type; other states pass
    // unchanged.
    return { audioCapture: "granted", microphone: access === "not-asked" ? "not-determined" : access };
  }

  /** On macOS a short capture has the system decide what it hasn't yet. */
  async testRecordingPermissions(): Promise<RecordingPermissions> {
    if (this.#isWindows()) return this.getRecordingPermissions();
    try {
      await this.#probe({ bothSources: true });
      return await this.checkMacRecordingPermissions();
    } catch (error) {
      this.#log.error("Error testing recording permission:", error);
      return UNKNOWN;
    }
  }

  async requestAudioCapturePermission(): Promise<boolean> {
    if (this.#isWindows()) return true;
    try {
      await this.#probe({ bothSources: false });
      // "unknown" counts as a refusal here, so a missing or failing checker gives false.
      return (await this.checkMacRecordingPermissions()).audioCapture === "granted";
    } catch (error) {
      this.#log.error("Error testing audio capture permission:", error);
      return false;
    }
  }

  /**
   * Asks the system directly, with neither a probe capture nor the checker.
   */
  async requestMicrophonePermission(): Promise<boolean> {
    if (this.#isWindows()) return true;
    try {
      return await this.#platform.permissions.requestSystemAccess("microphone");
    } catch (error) {
      this.#log.error("Error requesting microphone permission:", error);
      return false;
    }
  }

  async checkMacRecordingPermissions(): Promise<RecordingPermissions> {
    const { application, clock, programs, system } = this.#platform;
    // Callers have ruled out Windows at most, so macOS itself is tested for here.
    if (system.name !== "macos") {
      this.#log.info("Skipping TCC permission checks on non-mac platform");
      return UNKNOWN;
    }
    this.#log.info("Checking TCC permissions...");
    // The bundled program comes first; the development path serves when none is resolved.
    const checker =
      programs.resolveBundledExecutable(CHECKER) ?? join(application.folders.application, BUILT_CHECKER);
    if (!existsSync(checker)) {
      this.#log.error(`TCC permission checker binary not found at: ${checker}`);
      return UNKNOWN;
    }
    try {
      const { code, output } = await runProgram(programs, checker, [], { clock, ms: CHECKER_LIMIT_MS });
      // Thrown inside the try, so that a bad exit code ends in UNKNOWN like other failures of the
      // run.
      if (code !== 0) throw new Error(`The permission checker ended with code ${code}`);
      const permissions = readPermissions(output);
      const { audioCapture, microphone } = permissions;
      this.#log.info(`TCC permissions: audioCapture=${audioCapture}, microphone=${microphone}`);
      return permissions;
    } catch (error) {
      this.#log.error("Failed to check TCC permissions:", error);
      return UNKNOWN;
    }
  }

  #isWindows(): boolean {
    return this.#platform.system.name === "windows";
  }

  /** There is one capture: a recording's would end with the probe, and has settled the matter anyway. */
  async #probe({ bothSources }: { bothSources: boolean }): Promise<void> {
    const { clock, sound } = this.#platform;
    if (this.#isRecording()) return;
    sound.testAudioCapture(bothSources);
    await pause(clock, PROBE_MS);
    // Asked a second time because a recording may have begun during the pause, and stopping would
    // cut it off.
    if (!this.#isRecording()) sound.stopCapture();
  }
}

/**
 * "audioCapture:granted,microphone:denied" becomes two pairs, looked up by name, so their order
 * doesn't matter. Without the trim, a line break at the end would turn "denied" into "unknown".
 */
function readPermissions(output: string): RecordingPermissions {
  const pairs = output
    .trim()
    .split(",")
    .map((pair) => pair.split(":"));
  const stateOf = (name: string) => knownState(pairs.find(([key]) => key === name)?.[1]);
  return { audioCapture: stateOf("audioCapture"), microphone: stateOf("microphone") };
}

/**
 * A missing name arrives as undefined and, like an unexpected word, becomes "unknown".
 */
function knownState(state: string | undefined): PermissionState {
  return state === "granted" || state === "denied" ? state : "unknown";
}
