/*
 * Runs a table of addresses through resourceUrlType and compares each answer with the expected
 * type.
 */
import { expect, test } from "vitest";
import { resourceUrlType } from "./resource-url-type";

// The mixed-case host passes because URL parsing lowercases it. Hosts that merely begin with a
// known name, or carry one in their path, stay plain, as do a known host with an unlisted path, a
// scheme without a host and text that doesn't parse.
test.each([
  ["https://github.com/northwind", "github_user_or_org"],
  ["https://github.com/northwind/app/tree/main", "github_repo"],
  ["https://github.com/northwind/app/issues", "github_repo"],
  ["https://github.com/northwind/app/issues/12", "github_issue"],
  ["https://GitHub.com/northwind/app/pull/12/files", "github_pull_request"],
  ["https://github.com/orgs/northwind/projects/3", "github_project"],
  ["https://www.figma.com/design/1/Boards", "figma_file"],
  ["https://www.figma.com/proto/1/Boards", "figma_prototype"],
  ["https://linear.app/northwind/issue/NW-1/title", "linear_issue"],
  ["https://northwind.slack.com/archives/C01", "slack_channel"],
  ["https://northwind.slack.com/archives/C01/p1700000000", "slack_message"],
  ["https://docs.google.com/spreadsheets/d/1", "google_sheet"],
  ["https://docs.google.com/forms/d/1", "plain_url"],
  ["https://github.com.evil.example/northwind/app", "plain_url"],
  ["https://evil.example/github.com/app", "plain_url"],
  ["javascript:alert(1)", "plain_url"],
  ["notes", "plain_url"],
])("%s is taken for a %s", (address, type) => {
  expect(resourceUrlType(address)).toBe(type);
});
