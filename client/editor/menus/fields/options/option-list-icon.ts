import type { IconName } from "@/client/kit/icons/registry";

/** Icons by the last part of a list's path: a team is a team in every system. */
const ICONS: Readonly<Record<string, IconName>> = {
  channels: "IconHash",
  customers: "IconHandshake",
  cycles: "IconArrowsRepeatCircle",
  emails: "IconPeopleCircle",
  folders: "IconFolder2",
  initiatives: "IconTarget",
  issue_labels: "IconTag",
  issue_types: "IconDiamond",
  issues: "IconCircleCheck",
  issues_and_projects: "IconCircleCheck",
  labels: "IconTag",
  priorities: "IconBarChart",
  project_labels: "IconTag",
  project_milestones: "IconDiamond",
  project_update_healths: "IconTrendUp",
  projects: "IconCube",
  repos: "IconForkSimple",
  reviewers: "IconPeopleCircle",
  states: "IconDraft",
  task_lists: "IconChecklist",
  teams: "IconGroup2",
  users: "IconPeopleCircle",
};

/** The icon for options of a list that have no picture of their own. */
export function optionListIcon(endpoint: string | null): IconName | undefined {
  const list = endpoint?.split("/").at(-1) ?? "";
  return Object.hasOwn(ICONS, list) ? ICONS[list] : undefined;
}
