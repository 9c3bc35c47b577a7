import type {
  CanvasAttachment,
  CodingAgentBranchState,
  ExternalReference,
  PullRequestState,
} from "@/api/types";

/**
 * The pull request that was opened from a run's branch: among those attached to its canvas the last one. Two
 * repositories may have a branch of one name, so the one in the pull request's address counts too, where it has one.
 */
export function findBranchPullRequest(
  attachments: readonly Pick<CanvasAttachment, "data">[] | null | undefined,
  { branch, repo_name }: CodingAgentBranchState,
): ExternalReference | undefined {
  return attachments
    ?.flatMap(({ data }) => (data?.type === "external_reference" && data.external_reference) || [])
    .findLast(
      ({ data, origin_url }) =>
        data?.type === "github_pull_request" &&
        data.branch === branch &&
        isInRepository(origin_url, repo_name),
    );
}

/** The state of a branch's pull request; the pull request's own record knows better than the run's. */
export function branchPullRequestState(
  reference: ExternalReference | undefined,
  { status }: CodingAgentBranchState,
): PullRequestState | undefined {
  return reference?.data?.state ?? status ?? undefined;
}

/** Runs name a repository with or without its owner. */
function isInRepository(address: string | null | undefined, name: string | undefined): boolean {
  const repository = address ? /^https?:\/\/[^/]+(\/.+)\/pull\/\d/i.exec(address)?.[1] : undefined;
  if (!repository || !name) return true;
  return repository.toLowerCase().endsWith(`/${name.toLowerCase()}`);
}
