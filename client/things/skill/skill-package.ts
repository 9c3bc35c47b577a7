import type { SkillInstallSource } from "@/api/types";
import { uploadServiceFileId } from "@/client/core/api/upload";

/** What the files are called in which skills travel. */
export const skillPackageTypeLabel = "ZIP";
/** For file pickers. */
export const skillPackageAccept = ".zip,application/zip";

export function isSkillPackageFile({ name }: File): boolean {
  return name.toLowerCase().endsWith(".zip");
}

/** Systems have several names for the type of an archive, or none. */
export function prepareSkillPackageFile(file: File): File {
  return new File([file], file.name, { type: "application/zip" });
}

/** Stores a package with the service, apart from the user's files, for the import that follows. */
export async function uploadSkillPackage(file: File): Promise<SkillInstallSource> {
  const file_id = await uploadServiceFileId(prepareSkillPackageFile(file), { source: "skill" });
  return { source: "zip_file", file_id };
}
