import { skillFileSearch } from "@/client/skills/catalogue/viewer/skill-file";
import { checked, filledText, type RawSearch } from "./search-rules";

export function validateBuiltinSkillSearch(search: RawSearch) {
  return checked(skillFileSearch(filledText(search.file)));
}
