/*
 * Lays out the skills page: the view named in the address decides which lists are fetched and
 * which sections appear. Two lists come from useSkillList, one of installed skills and one of all
 * that can be opened, and the "all" view uses both. Their loading, failure and emptiness are
 * weighed here because what one section shows depends on the other. A change of view goes out
 * through onSearchChange and returns as a new search. The sections share one scroller, against
 * which their lists load further pages.
 */
import { type ReactNode, useRef, useState } from "react";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { FilesDropArea } from "@/client/kit/files/files-drop-area";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { BuiltinSkillsSection } from "@/client/skills/catalogue/builtin-skills-section";
import { SkillCatalogSection } from "@/client/skills/catalogue/skill-catalog-section";
import { SkillDirectorySearch } from "@/client/skills/catalogue/skill-directory-search";
import { PendingSkillInstallRow } from "@/client/skills/import/pending-skill-install-row";
import { SkillImportMenu } from "@/client/skills/import/skill-import-menu";
import { splitSkillsByInstallState } from "@/client/things/skill/skill";
import { useSkillBulkActions } from "@/client/things/skill/use-skill-bulk-actions";
import { InstalledSkills, OrganizationSkills } from "./skill-sections";
import { SkillsEmptyState } from "./skills-empty-state";
import { type SkillStatus, type SkillsPageProps, withSkillStatus } from "./skills-search";
import { SkillsToolbar } from "./skills-toolbar";
import { useSkillList } from "./use-skill-list";
import { useSkillStatus } from "./use-skill-status";

/** The skills that a person has, and those that they could have. */
export function SkillsPage({ search, onSearchChange }: SkillsPageProps) {
  usePageTitle("Skills");
  const scroller = useRef<HTMLDivElement>(null);
  const [isDraggingFile, setIsDraggingFile] = useState(false);
  const { handleFileDrop, installFromZip, pendingInstalls } = useSkillBulkActions();
  const importPackage = (file: File) => void installFromZip(file);
  const { status } = useSkillStatus(search);
  const showsInstalled = status === "all" || status === "installed";
  const showsShared = status === "all" || status === "library";
  // Both hooks run in each view, as the order of hooks must not change; enabled keeps a list that
  // isn't shown from being fetched.
  const installed = useSkillList(search, { installedOnly: true, enabled: showsInstalled });
  const shared = useSkillList(search, { enabled: showsShared });
  // Placeholder data is the result of the previous query. This is therefore true while another
  // search or order loads over the old skills, but not on a first load or while a further page is
  // fetched.
  const isSearching = [installed, shared].some(({ list }) => list.isFetching && list.isPlaceholderData);

  const show = (next: SkillStatus) => onSearchChange(withSkillStatus(search, next));
  // A query of spaces alone becomes empty here and counts as no search.
  const query = search.query?.trim();
  const nothingFound = (
    <EmptyState icon="IconMagnifyingGlass" title={`No skills found for "${query}"`} className="min-h-96" />
  );
  // A list counts as failed only when it has nothing to show; if a later page fails, the skills
  // already loaded stay. When both fail in the "all" view, the length is 2 and the sections below
  // are left out, so the installed section alone tells of it and its retry fetches both again.
  const failed = [installed, shared].filter(({ list, skills }) => list.isError && skills.length === 0);
  const retry = () => {
    for (const { list } of failed) void list.refetch();
  };
  // True while loading as well, so that the shared section doesn't claim that nothing was found
  // before the installed skills are known.
  const hasInstalled = installed.isLoading || installed.skills.length > 0;
  // The "all" view shows only these in its second section, as the others already stand in the
  // first. The "library" view shows shared.skills undivided.
  const { availableSkills } = splitSkillsByInstallState(shared.skills);
  return (
    <FilesDropArea
      isDraggingFile={isDraggingFile}
      setIsDraggingFile={setIsDraggingFile}
      onFileUpload={handleFileDrop}
      label="Drop skills to import them"
      className="flex min-h-0 min-w-0 flex-1 flex-col"
    >
      <PageHeader>
        <PageHeaderTitle>Skills</PageHeaderTitle>
        <SkillImportMenu onZipFile={importPackage} />
      </PageHeader>
      <SkillsToolbar search={search} onSearchChange={onSearchChange} isSearching={isSearching} />
      <FadeScroll
        // Each view begins at its top.
        key={status}
        scrollRef={scroller}
        fadeDistance="xl"
        className="flex min-h-0 flex-1 flex-col gap-7 px-4.5 pt-1 pb-8"
      >
        {pendingInstalls.length > 0 && (
          <div className="flex flex-col gap-2">
            {pendingInstalls.map(({ id, name }) => (
              <PendingSkillInstallRow key={id} name={name} />
            ))}
          </div>
        )}
        {showsInstalled && (
          <InstalledSkills
            scroller={scroller}
            onRetry={retry}
            skillList={installed}
            onShowAll={status === "all" ? () => show("installed") : undefined}
            emptyState={
              query ? (
                status === "installed" && nothingFound
              ) : (
                <SkillsEmptyState onZipFile={importPackage} onExploreAvailable={() => show("discovery")} />
              )
            }
          />
        )}
        {/* What keeps both lists from loading is told once. */}
        {(status === "library" || (status === "all" && failed.length < 2)) && (
          <AfterAbove isAboveLoading={installed.isLoading}>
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
          </AfterAbove>
        )}
        {status === "discovery" && <SkillDirectorySearch />}
        {(status === "discovery" || (status === "all" && !query && failed.length < 2)) && (
          <AfterAbove isAboveLoading={installed.isLoading || shared.isLoading}>
            <SkillCatalogSection />
          </AfterAbove>
        )}
        {status === "builtin" && <BuiltinSkillsSection query={search.query ?? ""} />}
      </FadeScroll>
    </FilesDropArea>
  );
}

/** Loads a section out of sight for as long as the lists above it would push it away. */
function AfterAbove({
  isAboveLoading,
  children,
}: {
  readonly isAboveLoading: boolean;
  readonly children: ReactNode;
}) {
  // The children are mounted even while hidden, so their own requests start at once instead of
  // waiting for the lists above. With "contents" the wrapper has no box, and the section takes
  // part in the column and its gap directly.
  return (
    <div hidden={isAboveLoading} className="contents">
      {children}
    </div>
  );
}

/**
 * Used only in the "library" view without a query. In the "all" view an empty shared section
 * simply vanishes.
 */
const noSharedSkills = (
  <EmptyState
    icon="IconBuildingBlocks"
    title="No skills in your organization yet"
    description="Skills that somebody shares with your organization appear here."
    className="min-h-96"
  />
);
