/** What the list of pull requests understands in its address. */
export const pullRequestListSearchValues = {
  pr_state: ["OPEN", "DRAFT", "MERGED", "CLOSED"],
  sort_by: ["created_at", "updated_at", "title", "pr_state"],
  view: ["all", "created"],
} as const;
