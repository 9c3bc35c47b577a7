export type MissionControlEvent =
  "mission-control-entered" | "mission-control-exited" | "mission-control-monitor-failed";

/** The lines of the macOS window manager that tell of Mission Control, in the log tool's language. */
export const MISSION_CONTROL_PREDICATE =
  '(category == "missioncontrol" OR category == "windowmanager") AND ' +
  '(eventMessage CONTAINS "transition" OR eventMessage CONTAINS "Entering Mission Control")';

const ENTERING_MARKER = "Entering Mission Control";
const TRANSITION = /transition(?:ing)?\s+from\s+(\.?\w+)\s+to\s+(\.?\w+)/i;
const MISSION_CONTROL_STATE = ".missionControl";

export type LogLineMeaning = MissionControlEvent | "unrecognized" | undefined;

/** What one line of the system's log says about Mission Control. */
export function readMissionControlLine(line: unknown): LogLineMeaning {
  if (typeof line !== "object" || line === null) return undefined;
  const { category, eventMessage } = line as Record<string, unknown>;
  if (typeof category !== "string" || typeof eventMessage !== "string") return undefined;
  if (category === "windowmanager" && eventMessage.includes(ENTERING_MARKER))
    return "mission-control-entered";
  if (category !== "missioncontrol") return undefined;
  const [, from, to] = TRANSITION.exec(eventMessage) ?? [];
  return to === undefined ? "unrecognized" : transitionEvent(from, to);
}

/** Newer systems write states with a leading dot and tell of every step between them. */
function transitionEvent(from: string | undefined, to: string): MissionControlEvent | undefined {
  if (to === "missionControl") return "mission-control-entered";
  if (to === "off") return "mission-control-exited";
  if (!to.startsWith(".")) return undefined;
  const wasOpen = from === MISSION_CONTROL_STATE;
  const isOpen = to === MISSION_CONTROL_STATE;
  if (wasOpen === isOpen) return undefined;
  return isOpen ? "mission-control-entered" : "mission-control-exited";
}
