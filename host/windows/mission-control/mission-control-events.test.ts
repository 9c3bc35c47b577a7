/*
 * Gives readMissionControlLine parsed log records and checks which event, if any, each one yields.
 */
import { expect, it } from "vitest";
import { readMissionControlLine } from "./mission-control-events";

const line = (category: string, eventMessage: string) => ({ category, eventMessage });

// Plain states are judged by their target alone. Dotted ones count only when .missionControl is
// entered or left, so the step from .exiting to .normal adds no second exit.
it.each([
  [line("windowmanager", "Entering Mission Control by gesture"), "mission-control-entered"],
  [line("windowmanager", "transition from normal to off"), undefined],
  [line("missioncontrol", "transition from normal to missionControl"), "mission-control-entered"],
  [line("missioncontrol", "transition from missionControl to off"), "mission-control-exited"],
  [line("missioncontrol", "Transitioning from .normal to .missionControl"), "mission-control-entered"],
  [line("missioncontrol", "transition from .missionControl to .exiting"), "mission-control-exited"],
  [line("missioncontrol", "transition from .exiting to .normal"), undefined],
  [line("missioncontrol", "something new"), "unrecognized"],
  [{ category: "missioncontrol" }, undefined],
  [null, undefined],
])("reads %o as %s", (given, event) => {
  expect(readMissionControlLine(given)).toBe(event);
});
