/*
 * Checks how a branch of a run finds its pull request among a canvas's attachments, and which
 * state is then shown. All cases search one shared list; a row gives the branch, the number
 * expected to be found and the state expected.
 */
import { expect, test } from "vitest";
import type { CanvasAttachment, PullRequestState } from "@/api/types";
import { branchPullRequestState, findBranchPullRequest } from "./branch-pull-request";

function pullRequest(branch: string, number: number, state: PullRequestState, repository?: string) {
  // A null address fits any repository name, which is how number 4 is found for "website".
  const origin_url = repository ? `https://github.example/${repository}/pull/${number}` : null;
  return {
    id: `attachment_${number}`,
    data: {
      type: "external_reference",
      external_reference: { origin_url, data: { type: "github_pull_request", branch, number, state } },
    },
  } satisfies CanvasAttachment;
}

/**
 * Order counts: 1 and 2 have the same branch and repository, and the search takes the last, so 2
 * wins.
 */
const ATTACHMENTS: CanvasAttachment[] = [
  { id: "attachment_file", data: { type: "file" } },
  pullRequest("fix-dates", 1, "CLOSED", "northwind/website"),
  pullRequest("fix-dates", 2, "MERGED", "northwind/website"),
  pullRequest("fix-dates", 3, "DRAFT", "northwind/importer"),
  pullRequest("no-address", 4, "OPEN"),
];

test.each([
  ["the one attached last", { branch: "fix-dates", repo_name: "northwind/website" }, 2, "MERGED"],
  ["a branch of the same name elsewhere", { branch: "fix-dates", repo_name: "importer" }, 3, "DRAFT"],
  ["no part of a repository's name", { branch: "fix-dates", repo_name: "porter" }, undefined, undefined],
  ["one without an address", { branch: "no-address", repo_name: "website" }, 4, "OPEN"],
  ["none yet", { branch: "new", repo_name: "website", status: "OPEN" as const }, undefined, "OPEN"],
])("a branch's pull request: %s", (_, branchState, number, state) => {
  const found = findBranchPullRequest(ATTACHMENTS, branchState);
  expect(found?.data?.number).toBe(number);
  // With nothing found the branch's own `status` decides: "OPEN" for "none yet", undefined for
  // "porter".
  expect(branchPullRequestState(found, branchState)).toBe(state);
});
