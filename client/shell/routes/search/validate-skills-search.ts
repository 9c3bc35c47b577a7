/*
 * Builds the skills page's search values from four named parameters of the address.
 */
import { skillsPageSearchValues } from "@/client/skills/skills-search-values";
import { filledText } from "@/shared/plain-values";
import { checked, knownValue, knownValues, type RawSearch, SORT_DIRECTIONS } from "./search-rules";

export function validateSkillsSearch(search: RawSearch) {
  // The choices for status and sort_by live in skillsPageSearchValues, so a new one is added
  // there.
  return checked({
    status: knownValues(search.status, skillsPageSearchValues.status),
    sort_by: knownValue(search.sort_by, skillsPageSearchValues.sort_by),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
    query: filledText(search.query),
  });
}
