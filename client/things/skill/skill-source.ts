import type { Canvas, ExternalOrigin } from "@/api/types";
import { SKILL_DIRECTORY } from "./skill-directory";

const SOURCE_TYPES: readonly string[] = ["github_repo_folder", "skills_sh_listing"];
/** Hosts whose addresses begin with an owner and a repository. */
const REPOSITORY_HOSTS: readonly string[] = ["github.com", new URL(SKILL_DIRECTORY.url).host];

/** Where a skill was imported from; nothing for one that was written here. */
export function skillOrigin({ external_origins }: Canvas): ExternalOrigin | undefined {
  return external_origins?.find(({ type }) => SOURCE_TYPES.includes(type));
}

/** Only folders on GitHub can have a newer version. */
export function isSyncedSkill({ external_origins }: Canvas): boolean {
  return external_origins?.some(({ type }) => type === "github_repo_folder") === true;
}

/** "owner/repository" where the address says it, else what the service calls the place. */
export function originLabel({ origin_url, origin_label }: ExternalOrigin): string {
  const address = origin_url ? URL.parse(origin_url) : null;
  const [owner, repository] = address?.pathname.split("/").filter(Boolean) ?? [];
  const isRepository = address && REPOSITORY_HOSTS.includes(address.host) && owner && repository;
  return isRepository ? `${owner}/${repository}` : (origin_label ?? "");
}

/** What a source is called in a sentence. */
export function skillSourceName(type: string | null | undefined): string {
  if (type === "github_repo_folder") return "GitHub";
  if (type === "skills_sh_listing") return SKILL_DIRECTORY.name;
  return "the source";
}
