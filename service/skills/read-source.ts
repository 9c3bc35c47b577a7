/*
 * Turns the three ways of naming a skill to import into one parsed package, with its origin where
 * there is one. `readSource` finds an uploaded archive, a GitHub folder or a directory listing,
 * and each way ends in `readSkillPackage`, so that the same checks hold for all of them. Nothing
 * is stored here, and failures are thrown.
 */
import { readFile } from "node:fs/promises";
import type { SkillInstallSource } from "@/api/types";
import type { ServiceContext } from "../context";
import { notFound } from "../contract/service-error";
import { filePath } from "../files/files";
import { checkPackageSize, readZip } from "../files/zip-archive";
import type { Person } from "../records/people";
import { fileFor } from "../rights/files";
import { type GithubFolder, githubFolderAt, githubFolders, parseFolderAddress } from "./github-folders";
import { skillListings } from "./skill-directory";
import { readSkillPackage, type SkillPackage, skillFolderIn } from "./skill-package";
import type { SkillOrigin } from "./store-skill";

interface ReadSkill {
  readonly skill: SkillPackage;
  /**
   * Left out for an archive, which brings no address that it could be synced with.
   */
  readonly origin?: SkillOrigin;
}

/** The skill that somebody imports, and where it comes from. */
export async function readSource(
  service: ServiceContext,
  person: Person,
  source: SkillInstallSource,
): Promise<ReadSkill> {
  const { store } = service;
  switch (source.source) {
    case "zip_file": {
      const file = fileFor(store, person, source.file_id);
      // Goes by the recorded size, before the bytes are read into memory.
      checkPackageSize(file.size);
      const archive = await readZip(await readFile(filePath(service, file)));
      // `readSkillPackage` looks for `SKILL.md` at the top only, so a packed "notes/SKILL.md" has
      // to lose its outer folder first.
      return { skill: readSkillPackage(skillFolderIn(archive)) };
    }
    case "github": {
      const address = parseFolderAddress(source.url);
      const folder = githubFolderAt(store, address);
      const { url: origin_url, repository: origin_label } = address;
      return {
        skill: readGithubSkill(folder),
        origin: {
          external_origins: [{ type: "github_repo_folder", origin_url, origin_label }],
          source_commit: folder.commit,
        },
      };
    }
    case "marketplace": {
      const listing = skillListings(store).get(source.listing_id);
      const folder = listing && githubFolders(store).get(listing.folder);
      // Covers a missing listing as well, since `folder` is then undefined too.
      if (!folder) throw notFound("Skill");
      const { listing_url: origin_url, source: origin_label } = listing;
      // Without a `source_commit`: `sourceOfSkill` finds folders for origins of the type
      // "github_repo_folder" only.
      return {
        skill: readGithubSkill(folder),
        origin: { external_origins: [{ type: "skills_sh_listing", origin_url, origin_label }] },
      };
    }
  }
}

export function readGithubSkill({ files }: GithubFolder): SkillPackage {
  // Texts become bytes, the form in which an archive's files arrive.
  const folder = Object.entries(files).map(([place, text]) => [place, Buffer.from(text)] as const);
  return readSkillPackage(new Map(folder));
}
