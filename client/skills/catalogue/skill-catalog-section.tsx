/*
 * Loads the recommended skills and lays them out as one grid of cards per collection. Until data
 * arrives it shows skeletons or an error with a retry, and once data is there a later error no
 * longer replaces the cards. Headings appear only from the second collection on, since a single
 * one needs no telling apart.
 */
import { CardGrid } from "@/client/kit/basics/card";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { skillCardSkeletons } from "@/client/skills/cards/skill-card";
import { CatalogSkillCard } from "./catalog-skill-card";
import { useSkillCatalog } from "./use-skill-catalog";

/** The skills that Korvel recommends, in their collections. Nothing where there are none. */
export function SkillCatalogSection() {
  const { data, error, isFetching, refetch } = useSkillCatalog();
  const collections = data?.data.collections ?? [];
  // The check for data matters: while loading and after a failure the list is empty too, and
  // without it the skeletons and the error would never be seen.
  if (data && collections.length === 0) return null;
  return (
    <section aria-label="Recommended skills" className="flex flex-col gap-2">
      <SectionHeader title="Recommended skills" />
      {!data && error && (
        <ErrorState
          title="Failed to load skill catalog"
          error={error}
          onRetry={() => void refetch()}
          isRetrying={isFetching}
          analyticsCategory="skill-catalog"
        />
      )}
      {!data && !error && <CardGrid aria-busy>{skillCardSkeletons}</CardGrid>}
      {collections.map(({ id, name, description, skills }) => (
        <div key={id} className="flex flex-col gap-2 not-last:pb-4">
          {collections.length > 1 && (
            <div className="text-sm">
              <h3 className="font-medium">{name}</h3>
              <p className="text-secondary-foreground">{description}</p>
            </div>
          )}
          <CardGrid>
            {skills.map((skill) => (
              <CatalogSkillCard key={skill.github_install_url} skill={skill} />
            ))}
          </CardGrid>
        </div>
      ))}
    </section>
  );
}
