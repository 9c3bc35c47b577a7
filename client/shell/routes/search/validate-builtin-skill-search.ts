/*
 * Builds the viewer's search from the file parameter, leaving its shape to skillFileSearch.
 */
import { skillFileSearch } from "@/client/skills/catalogue/viewer/skill-file";
import { filledText } from "@/shared/plain-values";
import { checked, type RawSearch } from "./search-rules";

export function validateBuiltinSkillSearch(search: RawSearch) {
  return checked(skillFileSearch(filledText(search.file)));
}
