/*
 * Follows the macOS system log and turns its newest entry into the list of known meeting
 * applications that hold the microphone. Text from the stream is cut into whole lines, the last
 * one is parsed as JSON, and the holders found in its message go to the reporter built around
 * onChange.
 */
import type { MeetingApp } from "@/api/types";
import { spawnSystemLogStream } from "@/host/system-log/system-log-stream";
import { WholeLines } from "@/host/system-log/whole-lines";
import { reportChanges } from "./mic-activity";
import type { MicrophoneMonitor, MonitorOptions } from "./microphone-monitor";

const ATTRIBUTIONS = "Active activity attributions changed to ";
const PREDICATE = `((eventMessage CONTAINS "${ATTRIBUTIONS}") OR (eventMessage CONTAINS "data changed for media domain: <STMediaStatusDomainData")) AND (subsystem != "com.apple.log")`;
/** The log tool begins by saying what it filters by. */
const TOOL_HEADER = "Filtering the log data using";
/** Bundle identifiers have hyphens too. */
const MICROPHONE_HOLDERS = /mic:([\w.-]+)/g;
/** The client itself, while it records. */
const OWN_BUNDLES = "com.daduredi";

/** macOS writes to its log which applications use the microphone. */
export function startMacMicrophoneMonitor({
  platform,
  log,
  apps,
  onChange,
}: MonitorOptions): MicrophoneMonitor {
  const report = reportChanges(log, onChange);
  const wholeLines = new WholeLines();
  return spawnSystemLogStream(platform, log, {
    predicate: PREDICATE,
    callback(text) {
      const lines = wholeLines.read(text).filter((line) => !line.startsWith(TOOL_HEADER));
      // The rest of the line is still to come.
      if (lines.length === 0) return;
      // One entry names the holders as a whole, so earlier lines of the same batch are outdated
      // and skipped.
      const newest = lines.findLast((line) => line.trim() !== "");
      if (newest === undefined) log.info("No microphone activity found in log");
      else read(newest);
    },
  });

  function read(line: string): void {
    let entry: unknown;
    try {
      entry = JSON.parse(line);
    } catch (error) {
      log.error(`Failed to parse log data: "${line}"`, error);
      // Nothing is reported, so an unreadable line doesn't pass for a free microphone.
      return;
    }
    report(holdersIn(entry));
  }

  function holdersIn(entry: unknown): readonly MeetingApp[] {
    // JSON.parse may answer null, which can't be destructured.
    const { eventMessage } = (entry ?? {}) as { readonly eventMessage?: unknown };
    if (typeof eventMessage !== "string" || !eventMessage.startsWith(ATTRIBUTIONS)) return [];
    // "mic:us.zoom.xos" yields "us.zoom.xos". Holders that the registry doesn't know drop out of
    // the list, since flatMap flattens the empty array away.
    return [...eventMessage.matchAll(MICROPHONE_HOLDERS)].flatMap(([, processId = ""]) => {
      const app = apps.getProcessInfo(processId);
      if (!app && !processId.startsWith(OWN_BUNDLES)) {
        log.warn("Process info not found for process ID", { processId });
      }
      return app ?? [];
    });
  }
}
