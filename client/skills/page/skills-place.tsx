import { useNavigate, useSearch } from "@tanstack/react-router";
import { SkillsPage } from "./skills-page";
import type { SkillsPageSearch } from "./skills-search";

/** The skills at either of their addresses, whose search says what they show. */
export function SkillsPlace() {
  const search: SkillsPageSearch = useSearch({ strict: false });
  const navigate = useNavigate();
  return (
    <SkillsPage
      search={search}
      onSearchChange={(next, options) => void navigate({ to: ".", search: next as never, ...options })}
    />
  );
}
