import { useSearch } from "@tanstack/react-router";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";
import { SkillsPage } from "./skills-page";
import type { SkillsPageSearch } from "./skills-search";

/** The skills at either of their addresses, whose search says what they show. */
export function SkillsPlace() {
  const search: SkillsPageSearch = useSearch({ strict: false });
  const change = useChangeSearch<SkillsPageSearch>();
  return (
    <SkillsPage
      search={search}
      onSearchChange={(next, options) => change(() => next, { replace: false, ...options })}
    />
  );
}
