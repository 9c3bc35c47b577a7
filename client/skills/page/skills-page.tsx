import { useRef } from "react";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { splitSkillsByInstallState } from "@/client/skills/model/skill";
import { InstalledSkills, OrganizationSkills } from "./skill-sections";
import { SkillsEmptyState } from "./skills-empty-state";
import { currentSkillStatus, type SkillStatus, type SkillsPageProps, withSkillStatus } from "./skills-search";
import { SkillsToolbar } from "./skills-toolbar";
import { useSkillList } from "./use-skill-list";

/** The skills that a person has, and those that they could have. */
export function SkillsPage({ search, onSearchChange }: SkillsPageProps) {
  usePageTitle("Skills");
  const scroller = useRef<HTMLDivElement>(null);
  const status = currentSkillStatus(search);
  const installed = useSkillList(search, { installedOnly: true, enabled: status !== "library" });
  const shared = useSkillList(search, { enabled: status !== "installed" });
  const isSearching = [installed, shared].some(({ list }) => list.isFetching && list.isPlaceholderData);

  const show = (next: SkillStatus) => onSearchChange(withSkillStatus(search, next));
  const query = search.query?.trim();
  const nothingFound = (
    <EmptyState icon="IconMagnifyingGlass" title={`No skills found for "${query}"`} className="min-h-96" />
  );
  const failed = [installed, shared].filter(({ list, skills }) => list.isError && skills.length === 0);
  const retry = () => {
    for (const { list } of failed) void list.refetch();
  };
  const hasInstalled = installed.isLoading || installed.skills.length > 0;
  const { availableSkills } = splitSkillsByInstallState(shared.skills);
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader>
        <PageHeaderTitle>Skills</PageHeaderTitle>
      </PageHeader>
      <SkillsToolbar search={search} onSearchChange={onSearchChange} isSearching={isSearching} />
      <FadeScroll
        // Each view begins at its top.
        key={status}
        scrollRef={scroller}
        fadeDistance="xl"
        className="flex min-h-0 flex-1 flex-col gap-7 px-4.5 pt-1 pb-8"
      >
        {status !== "library" && (
          <InstalledSkills
            scroller={scroller}
            onRetry={retry}
            skillList={installed}
            onShowAll={status === "all" ? () => show("installed") : undefined}
            emptyState={
              query ? (
                status === "installed" && nothingFound
              ) : (
                <SkillsEmptyState onExploreAvailable={() => show("library")} />
              )
            }
          />
        )}
        {/* What keeps both lists from loading is told once. */}
        {(status === "library" || (status === "all" && failed.length < 2)) && (
          <OrganizationSkills
            scroller={scroller}
            onRetry={retry}
            skillList={shared}
            skills={status === "all" ? availableSkills : shared.skills}
            onShowAll={status === "all" ? () => show("library") : undefined}
            // Beside the installed ones its place stays empty, unless nothing is found at all.
            emptyState={
              query
                ? (status === "library" || !hasInstalled) && nothingFound
                : status === "library" && noSharedSkills
            }
          />
        )}
      </FadeScroll>
    </div>
  );
}

const noSharedSkills = (
  <EmptyState
    icon="IconBuildingBlocks"
    title="No skills in your organization yet"
    description="Skills that somebody shares with your organization appear here."
    className="min-h-96"
  />
);
