/*
 * Answers the recommended collections, taking each skill's name and description from the
 * `SKILL.md` of its sample folder at every call. Folder ids tie the parts together: the
 * recommended addresses and the origins of the person's own skills are both reduced to ids, which
 * then tell what is installed.
 */
import type { CatalogSkill, SkillCatalog, SkillCollection } from "@/api/types";
import type { Person } from "../records/people";
import { readFrontmatter } from "../records/skills";
import { collection, type Store, type StoredRecord } from "../store/store";
import { githubFolders, parseFolderAddress } from "./github-folders";
import { skillsOf } from "./installed-skills";

/** Skills that are recommended together. */
export interface SkillCollectionRecord extends StoredRecord, Omit<SkillCollection, "id" | "skills"> {
  readonly skills: readonly Required<Pick<CatalogSkill, "github_install_url" | "installs">>[];
}

export const skillCollections = collection<SkillCollectionRecord>("skill-collections");

/** What is recommended, in the words of the skills themselves. */
export function skillCatalog(store: Store, person: Person): SkillCatalog {
  const installed = installedFolders(store, person);
  const describe = (skill: SkillCollectionRecord["skills"][number]): CatalogSkill[] => {
    const { id } = parseFolderAddress(skill.github_install_url);
    const { fields } = readFrontmatter(githubFolders(store).get(id)?.files["SKILL.md"] ?? "");
    // An empty list makes `flatMap` drop the skill, so a collection may come out shorter than its
    // record.
    if (!fields) return [];
    const { name, description } = fields;
    return [{ ...skill, name: String(name), description: String(description), installed: installed.has(id) }];
  };
  const collections = skillCollections(store).list();
  return { collections: collections.map((each) => ({ ...each, skills: each.skills.flatMap(describe) })) };
}

/** The GitHub folders that somebody's skills came from, by their ids. */
function installedFolders(store: Store, person: Person): ReadonlySet<string> {
  const origins = skillsOf(store, person).flatMap(({ external_origins = [] }) => external_origins);
  // Skills imported through a directory listing carry another type of origin and don't count as
  // installed here.
  return new Set(
    origins.flatMap(({ type, origin_url }) =>
      type === "github_repo_folder" && origin_url ? [parseFolderAddress(origin_url).id] : [],
    ),
  );
}
