import type { SkillDirectoryResult } from "@/api/types";
import { collection, type StoredRecord } from "../store/store";

/** What a sample of an outside directory lists. */
export interface SkillListing
  extends StoredRecord,
    Required<Pick<SkillDirectoryResult, "name" | "source" | "source_type" | "listing_url" | "installs">> {
  /** The id of the GitHub folder that it leads to. */
  readonly folder: string;
}

export const skillListings = collection<SkillListing>("skill-listings");
