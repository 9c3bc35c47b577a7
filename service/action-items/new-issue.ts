import type { ActionItemAction } from "@/api/types";
import { outsideThings, thingsIn } from "../records/outside-things";
import { type SentChange, sentChanges } from "../records/sent-changes";
import type { Store } from "../store/store";

const LIST = "linear/issues";

/** GitHub's issues that nobody has made here have smaller numbers. */
const OTHER_GITHUB_ISSUES = 500;

/** How Linear or GitHub calls the issue that it makes of a change; nothing for other changes. */
export function newIssueName(store: Store, organizationId: string, action: ActionItemAction): string | null {
  if (action.type === "github_issue_create") {
    const isIssue = (change: SentChange) => change.action.type === action.type;
    return String(OTHER_GITHUB_ISSUES + sentChanges(store).list().filter(isIssue).length + 1);
  }
  if (action.type !== "issue_create") return null;
  const beginning = `issue_${teamOf(action)}-`;
  const numbers = thingsIn(store, organizationId, LIST).map(({ option: { key } }) =>
    key.startsWith(beginning) ? Number(key.slice(beginning.length)) : 0,
  );
  return `${teamOf(action)}-${Math.max(...numbers, 0) + 1}`;
}

/** A new issue of Linear can be chosen like any other, until it is taken back. */
export function listIssue(
  store: Store,
  { id, organization_id, action, label }: SentChange,
  url: string,
): void {
  if (!label || action.type !== "issue_create") return;
  const option = { key: `issue_${label}`, label: `${label} ${action.title ?? ""}`.trim(), url };
  outsideThings(store).put({ id, organization_id, list: LIST, parents: [teamOf(action)], option });
}

function teamOf({ team_with_properties }: ActionItemAction): string {
  const { team_key } = Object(team_with_properties) as { team_key?: unknown };
  return typeof team_key === "string" && team_key ? team_key : "NEW";
}
