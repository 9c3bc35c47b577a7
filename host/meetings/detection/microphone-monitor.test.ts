/*
 * Checks the microphone monitor of both systems against an in-memory platform. On macOS the tests
 * write text as the output of the started program, on Windows they set the list of programs that
 * hold the microphone. The helper start keeps each immediate change as display names, while
 * onSettled and a recording log show the delayed changes and the warnings.
 */
import { expect, it, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { MeetingAppRegistry } from "./meeting-apps";
import type { MicActivityChange } from "./mic-activity";
import { startMicrophoneMonitor } from "./microphone-monitor";

function start(system: "macos" | "windows", { isInstalled = true } = {}) {
  const platform = createMemoryPlatform({ system });
  platform.microphone.isInstalled = isInstalled;
  const log = recordingLog();
  const apps = new MeetingAppRegistry();
  const changes: Record<string, string[]>[] = [];
  const names = (list: MicActivityChange["allProcesses"]) => list.map(({ display_name }) => display_name);
  const onSettled = vi.fn<(change: MicActivityChange) => void>();
  const monitor = startMicrophoneMonitor({
    ...{ platform, log, apps, onSettled },
    onChange: ({ allProcesses, newProcesses, removedProcesses }) =>
      void changes.push({
        all: names(allProcesses),
        new: names(newProcesses),
        removed: names(removedProcesses),
      }),
  });
  return {
    ...{ platform, log, apps, changes, onSettled, monitor },
    write: (text: string) => platform.programs.started[0]?.emit("output", text),
    warnings: () => log.lines.filter(({ level }) => level === "warn").map(({ fields }) => fields),
    errors: () => log.lines.filter(({ level }) => level === "error"),
  };
}

const entry = (eventMessage: string) => `${JSON.stringify({ eventMessage })}\n`;
const held = (...names: string[]) =>
  entry(`Active activity attributions changed to [${names.map((name) => `"mic:${name}"`).join(", ")}]`);

it("reads from the log of macOS who holds the microphone", () => {
  const { write, changes, warnings, errors } = start("macos");
  write("Filtering the log data using a predicate\n");
  // Chrome and Zoom are meeting applications, the client's own identifier is passed over in
  // silence, and the recorder is unknown, which earns a warning.
  const line = held("us.zoom.xos", "com.google.Chrome", "com.daduredi.korvel", "com.example.recorder");
  // Output comes in pieces that end anywhere.
  write(line.slice(0, 60));
  write(line.slice(60));
  // The same holders again: no second change, but the unknown one is warned of once more.
  write(line);
  write("not a record\n");
  write(held("com.mirror-browser"));
  // This record leaves nobody holding the microphone.
  write(entry("data changed for media domain: <STMediaStatusDomainData"));
  expect(changes).toEqual([
    { all: ["Chrome", "Zoom"], new: ["Chrome", "Zoom"], removed: [] },
    { all: ["Strawberry"], new: ["Strawberry"], removed: ["Chrome", "Zoom"] },
    { all: [], new: [], removed: ["Strawberry"] },
  ]);
  expect(warnings()).toEqual([{ processId: "com.example.recorder" }, { processId: "com.example.recorder" }]);
  expect(errors()).toHaveLength(1);
});

it("hears from Windows which programs hold the microphone, and names an unknown one once", () => {
  const { platform, changes, warnings } = start("windows");
  const teams = "C:\\Program Files\\WindowsApps\\MS-Teams.exe";
  platform.microphone.holdBy(teams, "Korvel.exe", "recorder.exe");
  // Case doesn't matter to the warning, and Teams is still the one known holder, so this adds
  // neither a warning nor a change.
  platform.microphone.holdBy(teams, "Recorder.exe");
  expect(changes).toEqual([{ all: ["Microsoft Teams"], new: ["Microsoft Teams"], removed: [] }]);
  expect(warnings()).toEqual([{ processId: "recorder.exe" }]);
});

it("goes on without the module of Windows that tells it", () => {
  const { errors, monitor } = start("windows", { isInstalled: false });
  expect(errors()).toHaveLength(1);
  // Without the module there is still a monitor to stop; its stop does nothing.
  monitor.stop();
});

it("waits until changes have settled, and says nothing after its end", async () => {
  const { platform, onSettled, monitor } = start("windows");
  const { clock, microphone } = platform;
  // Each change comes 400 ms after the last and restarts the wait of 1000. The last one is at 800,
  // the loop ends at 1200, and 600 more reach 1800.
  for (const program of ["zoom.exe", "chrome.exe", "slack.exe"]) {
    microphone.holdBy(program);
    await clock.advance(400);
  }
  expect(onSettled).not.toHaveBeenCalled();
  await clock.advance(600);
  expect(onSettled).toHaveBeenCalledOnce();
  expect(onSettled.mock.lastCall?.[0].allProcesses).toMatchObject([{ display_name: "Slack" }]);
  microphone.holdBy("zoom.exe");
  // Ends the wait that the line above began as well, so 5000 ms bring no second call.
  monitor.stop();
  microphone.holdBy();
  await clock.advance(5000);
  expect(onSettled).toHaveBeenCalledOnce();
});

it("knows the applications that the service names, in place of its own", () => {
  const { platform, apps, changes } = start("windows");
  apps.setProcessAllowList([
    { name: "com.example.talk", display_name: "Talk", windows_name: ["talk.exe"], logo_url: "" },
  ]);
  // Zoom isn't on the service's list, which replaces the built-in one; Talk is found in spite of
  // its capitals.
  platform.microphone.holdBy("zoom.exe", "TALK.exe");
  expect(changes).toMatchObject([{ all: ["Talk"] }]);
  apps.resetProcessAllowList();
  // Looked up without regard to case or outer spaces.
  expect(apps.getProcessInfo(" us.zoom.XOS ")?.display_name).toBe("Zoom");
});
