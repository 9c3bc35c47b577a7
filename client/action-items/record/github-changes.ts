/*
 * Compares a proposed issue with the current one field by field, and tells which of the listed
 * fields differ or whether any of them does.
 */
import { isSameList, isSameText } from "./compare-values";

const FIELDS = ["title", "description", "assignees", "labels", "issue_type", "state"] as const;

type Values = Readonly<Record<string, unknown>>;

/** Under each key whether the proposed issue differs from the issue as it is now. */
export function diffGitHubIssueFields(
  update: Values,
  reference: Values = {},
): Readonly<Record<(typeof FIELDS)[number], boolean>> {
  const isChanged = (key: string) => {
    const [ours, theirs] = [update[key], reference[key]];
    if (typeof ours === "string" && typeof theirs === "string") return !isSameText(ours, theirs);
    if (Array.isArray(ours) && Array.isArray(theirs)) return !isSameList(ours, theirs);
    // Reached when the two aren't both texts or both lists. Absent and null count as equal, so a
    // field missing on both sides is unchanged.
    return (ours ?? null) !== (theirs ?? null);
  };
  return Object.fromEntries(FIELDS.map((key) => [key, isChanged(key)])) as ReturnType<
    typeof diffGitHubIssueFields
  >;
}

/**
 * Without a reference, a single field with a value is enough.
 */
export function hasGitHubIssueChanges(update: Values, reference?: Values): boolean {
  return Object.values(diffGitHubIssueFields(update, reference)).includes(true);
}
