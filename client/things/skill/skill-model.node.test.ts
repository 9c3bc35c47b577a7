/*
 * Checks the functions behind a skill's appearance and grouping: name, initials, tile colour,
 * install state and source. Each test passes in plain values and compares what comes back, without
 * a service or rendering.
 */
import { expect, test } from "vitest";
import type { Canvas, ExternalOrigin } from "@/api/types";
import { splitSkillsByInstallState } from "./skill";
import { getSkillIconColors } from "./skill-icon-colors";
import { formatSkillName, getSkillInitials } from "./skill-name";
import { originLabel, skillOrigin } from "./skill-source";

// Only the first two words give initials, so the third of "pdf-export_tool" is left out. "---" has
// no words at all: the name stays as it is and the tile takes its first two characters. Letters
// after the first are lowered, hence "Github".
test.each([
  ["pdf-export_tool", "PDF Export Tool", "PE"],
  ["GitHub-Review", "Github Review", "GR"],
  ["notes", "Notes", "N"],
  ["---", "---", "--"],
  ["", "", ":)"],
  ["🦊 den", "🦊 Den", "🦊D"],
])("the skill %j is called %j, with %j on its tile", (title, name, initials) => {
  expect([formatSkillName(title), getSkillInitials(title)]).toEqual([name, initials]);
});

test("a name has the same colour everywhere, others have others", () => {
  expect(getSkillIconColors("notes")).toBe(getSkillIconColors("notes"));
  const names = Array.from({ length: 200 }, (_, index) => `skill-${index}`);
  // The palette has ten entries: five for charts, one main, three tones and an accent. The set
  // compares objects by identity, so the 200 names must reach every entry.
  expect(new Set(names.map(getSkillIconColors)).size).toBe(10);
});

test("what an admin has installed counts as installed", () => {
  const skill = (id: string, changes: Partial<Canvas>): Canvas => ({
    id,
    type: "out",
    title: id,
    ...changes,
  });
  const { installedSkills, availableSkills } = splitSkillsByInstallState([
    skill("a", { installed: false, force_installed: true }),
    skill("b", { installed: false }),
    skill("c", { installed: true }),
    skill("d", {}),
  ]);
  expect(installedSkills.map(({ id }) => id)).toEqual(["a", "c"]);
  expect(availableSkills.map(({ id }) => id)).toEqual(["b", "d"]);
});

const origin = (origin_url: string | null): ExternalOrigin => ({
  type: "github_repo_folder",
  origin_url,
  origin_label: "The label",
});

// Just the first two path segments count, and the host has to match exactly, so the www host falls
// back to the label, as do a lone owner, unreadable text and null.
test.each([
  ["https://github.com/northwind/skills/tree/main/pr-review", "northwind/skills"],
  ["https://skills.example/data-tools/skills/sql", "data-tools/skills"],
  ["https://www.github.com/northwind/skills", "The label"],
  ["https://github.com/northwind", "The label"],
  ["no address", "The label"],
  [null, "The label"],
])("a skill from %s shows %s as its source", (url, label) => {
  expect(originLabel(origin(url))).toBe(label);
});

test("origins of other kinds aren't a skill's source", () => {
  const external_origins = [{ type: "slack_thread" }, origin(null)];
  expect(skillOrigin({ id: "a", title: "a", type: "out", external_origins })?.type).toBe(
    "github_repo_folder",
  );
});
