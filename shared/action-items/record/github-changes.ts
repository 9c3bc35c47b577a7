import { isSameList, isSameText } from "./compare-values";

const FIELDS = ["title", "description", "assignees", "labels", "issue_type", "state"] as const;

type Values = Readonly<Record<string, unknown>>;

/** Under each key whether the proposed issue differs from the issue as it is now. */
function diffGitHubIssueFields(
  update: Values,
  reference: Values = {},
): Readonly<Record<(typeof FIELDS)[number], boolean>> {
  const isChanged = (key: string) => {
    const [ours, theirs] = [update[key], reference[key]];
    if (typeof ours === "string" && typeof theirs === "string") return !isSameText(ours, theirs);
    if (Array.isArray(ours) && Array.isArray(theirs)) return !isSameList(ours, theirs);
    return (ours ?? null) !== (theirs ?? null);
  };
  return Object.fromEntries(FIELDS.map((key) => [key, isChanged(key)])) as ReturnType<
    typeof diffGitHubIssueFields
  >;
}

/** Whether an update changes anything. Of a pull request it may only ask others for their review. */
export function hasGitHubIssueChanges(update: Values, reference: Values = {}): boolean {
  const { requested_reviewers: asked } = update;
  const asksOthers = Array.isArray(asked) && !isSameList(asked, reference.requested_reviewers ?? []);
  return asksOthers || Object.values(diffGitHubIssueFields(update, reference)).includes(true);
}
