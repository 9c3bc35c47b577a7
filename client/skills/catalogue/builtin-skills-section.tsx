/*
 * Lists the built-in skills as cards that lead to their own pages. The whole list is loaded once
 * by the hook and narrowed here on the client, so typing in the search changes only the filter and
 * not what is asked of the service. What is shown follows from whether data and an error are
 * there: an error with a retry, skeletons, an empty state or the grid.
 */
import type { BuiltinSkill } from "@/api/types";
import { CardGrid } from "@/client/kit/basics/card";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { SkillCard, skillCardSkeletons } from "@/client/skills/cards/skill-card";
import { formatSkillName } from "@/client/things/skill/skill-name";
import { filterBuiltinSkills } from "./filter-builtin-skills";
import { MadeByKorvelLine } from "./made-by-korvel-line";
import { useBuiltinSkills } from "./use-builtin-skills";

/** The skills that come with Korvel, as far as they match what is searched for. */
export function BuiltinSkillsSection({ query }: { readonly query: string }) {
  const { data, error, isFetching, refetch } = useBuiltinSkills();
  // Stays undefined until data has arrived, which is what tells loading and failure apart from an
  // empty result. Because the error is shown only without skills, a failed refetch leaves cards
  // that are already there in place. An empty array means that nothing matched, or, with an empty
  // query, that there are no built-in skills.
  const skills = data && filterBuiltinSkills(data.data, query);
  return (
    <section aria-label="Built-in" className="flex flex-1 flex-col gap-2">
      <SectionHeader title="Built-in" />
      <p className="-mt-2 mb-1 text-secondary-foreground text-sm">
        Skills that come with Korvel. They're always available to Korvel and don't need to be installed.
      </p>
      {!skills && error && (
        <ErrorState
          title="Failed to load built-in skills"
          error={error}
          onRetry={() => void refetch()}
          isRetrying={isFetching}
          analyticsCategory="skills"
        />
      )}
      {!skills && !error && <CardGrid aria-busy>{skillCardSkeletons}</CardGrid>}
      {skills?.length === 0 && (
        <EmptyState
          icon="IconMagnifyingGlass"
          title={query ? "No built-in skills match your search." : "No built-in skills available."}
          className="min-h-96"
        />
      )}
      {skills && skills.length > 0 && (
        <CardGrid>
          {skills.map((skill) => (
            <BuiltinSkillCard key={skill.skill_dir} skill={skill} />
          ))}
        </CardGrid>
      )}
    </section>
  );
}

/**
 * The folder, not the name, identifies the skill: it is the list's key and the route's parameter.
 * No colours are passed, so the icon stands on the white tile.
 */
function BuiltinSkillCard({ skill }: { readonly skill: BuiltinSkill }) {
  const name = formatSkillName(skill.name);
  return (
    <SkillCard
      overlay={
        <CoverLink
          to="/skills/builtin/$skillDir"
          params={{ skillDir: skill.skill_dir }}
          data-tab-title={name}
          aria-label={`View ${name}`}
          analyticsId="view-builtin-skill"
          analyticsCategory="skills"
        />
      }
      icon={<img src={skill.icon_url} alt="" draggable={false} className="size-5" />}
      title={name}
      source={<MadeByKorvelLine>Built into Korvel</MadeByKorvelLine>}
      description={skill.description}
    />
  );
}
