import type { MeetingApp } from "@/api/types";
import type { Log } from "@/host/logging/log";

export interface MicActivityChange {
  /** The meeting applications that hold the microphone now, by their names. */
  readonly allProcesses: readonly MeetingApp[];
  readonly newProcesses: readonly MeetingApp[];
  readonly removedProcesses: readonly MeetingApp[];
}

/** Answers a function that takes who holds the microphone, and tells of it when that has changed. */
export function reportChanges(
  log: Log,
  onChange: (change: MicActivityChange) => void,
): (apps: readonly MeetingApp[]) => void {
  let previous: readonly MeetingApp[] = [];
  return (apps) => {
    const allProcesses = [...apps].sort((a, b) => a.name.localeCompare(b.name));
    if (namesOf(allProcesses).join() === namesOf(previous).join()) return;
    log.info("Microphone activity changed", {
      isActive: allProcesses.length > 0,
      processes: allProcesses.map(({ display_name }) => display_name),
    });
    const change = {
      allProcesses,
      newProcesses: without(allProcesses, previous),
      removedProcesses: without(previous, allProcesses),
    };
    previous = allProcesses;
    onChange(change);
  };
}

function without(apps: readonly MeetingApp[], others: readonly MeetingApp[]): readonly MeetingApp[] {
  const names = new Set(namesOf(others));
  return apps.filter(({ name }) => !names.has(name));
}

function namesOf(apps: readonly MeetingApp[]): readonly string[] {
  return apps.map(({ name }) => name);
}
