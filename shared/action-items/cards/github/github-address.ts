import { checkAddress } from "@/shared/address/check-address";

const GITHUB = "https://github.com";

/** The address at which GitHub compares two branches; nothing while one of them isn't known. */
export function comparisonAddress(repository: string, base: string, head: string): string | undefined {
  if (!repository || !base || !head) return undefined;
  return `${GITHUB}/${encodePath(repository)}/compare/${encodePath(base)}...${encodePath(head)}`;
}

/** Names of branches may hold what ends a path, such as "#" and "?". Slashes are part of them. */
function encodePath(path: string): string {
  return path.toWellFormed().split("/").map(encodeURIComponent).join("/");
}

/** The address at which GitHub shows the files that a pull request changes. */
export function changedFilesAddress(pullRequest: string): string | undefined {
  const address = checkAddress(pullRequest);
  if (address?.kind !== "web") return undefined;
  const { origin, pathname } = new URL(address.href);
  return `${origin}${pathname.replace(/\/$/, "")}/files`;
}
