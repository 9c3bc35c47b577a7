/*
 * Shows the page of one built-in skill, with its files in a list and the selected one beside it.
 * The skill is looked up by the folder name in the address, within the list of all built-in
 * skills, and the selected file comes from the address's search part. Selection is therefore not
 * held in component state: list entries and links in a document change the address, and the page
 * follows it.
 */
import { useParams, useSearch } from "@tanstack/react-router";
import type { BuiltinSkill } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { useBuiltinSkills } from "@/client/skills/catalogue/use-builtin-skills";
import { formatSkillName } from "@/client/things/skill/skill-name";
import { BuiltinSkillFileView } from "./builtin-skill-file-view";
import { selectedSkillFile, skillFileSearch } from "./skill-file";

/** The page of a skill that comes with Korvel: its files, to read. */
export function BuiltinSkillViewer() {
  // Without strict matching the parameter may be absent in the types, hence the default.
  const { skillDir = "" } = useParams({ strict: false });
  // The flag is also handed to the query, so nothing is requested while the feature is off.
  const enabled = useFeaturesConfig().features.builtin_skills_ui === true;
  const { data, error, isFetching, isLoading, refetch } = useBuiltinSkills({ enabled });
  // The flag is tested again because a disabled query can still return data that is already in the
  // cache.
  const skill = enabled ? data?.data.find(({ skill_dir }) => skill_dir === skillDir) : undefined;
  // Undefined until the skill is found; meanwhile the heading falls back to the folder name from
  // the address.
  const name = skill && formatSkillName(skill.name);
  usePageTitle(name);
  // The four blocks below the header depend on what is known. A failed load without data shows the
  // error and not the "isn't available" note, since it is then unknown whether the skill exists.
  // That note needs either the flag to be off or a loaded list without the skill. Once data is
  // held, a failing refetch does not replace the files.
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader>
        <Breadcrumb>
          <BreadcrumbList>
            <BreadcrumbItem className="shrink-0">
              <BreadcrumbLink
                render={
                  <AppLink
                    unstyled
                    to="/skills"
                    search={{ status: ["builtin"] }}
                    analyticsId="builtin-skill-breadcrumb-skills"
                    analyticsCategory="skills"
                  />
                }
              >
                Skills
              </BreadcrumbLink>
            </BreadcrumbItem>
            <BreadcrumbSeparator />
            <BreadcrumbItem>
              <h1 className="flex min-w-0">
                <BreadcrumbPage>{name ?? skillDir}</BreadcrumbPage>
              </h1>
            </BreadcrumbItem>
          </BreadcrumbList>
        </Breadcrumb>
      </PageHeader>
      {isLoading && <Spinner className="m-auto" />}
      {enabled && !data && error && (
        <ErrorState
          title="Failed to load built-in skills"
          error={error}
          onRetry={() => void refetch()}
          isRetrying={isFetching}
          analyticsCategory="skills"
          className="flex-1"
        />
      )}
      {!skill && (!enabled || data) && (
        <EmptyState
          icon="IconBuildingBlocks"
          title="This built-in skill isn't available to you."
          className="flex-1"
        />
      )}
      {skill && <SkillFiles skill={skill} />}
    </div>
  );
}

/** The list of a skill's files beside the selected one; above it where there is no room. */
function SkillFiles({ skill: { skill_dir: skillDir, files } }: { readonly skill: BuiltinSkill }) {
  // The name is not compared with the skill's file list. One that isn't listed is still requested,
  // and the file view reports the failure while the list remains usable.
  const filePath = selectedSkillFile(useSearch({ strict: false }));
  // List entries replace the current history entry, so browsing files there does not pile up steps
  // for the back button. Their match is exact because the main file's address has no file
  // parameter and would otherwise also fit the address of another file. The key on the scrolling
  // pane remounts it for each file, so a new file starts at its top.
  return (
    <div className="@container flex min-h-0 flex-1 flex-col">
      <div className="flex min-h-0 flex-1 @max-2xl:flex-col">
        <nav
          aria-label="Skill files"
          className="flex shrink-0 flex-col gap-0.5 overflow-y-auto border-border p-2.5 @2xl:w-56 @2xl:border-r @max-2xl:max-h-40 @max-2xl:border-b"
        >
          {files.map(({ path }) => (
            <AppLink
              key={path}
              unstyled
              replace
              to="/skills/builtin/$skillDir"
              params={{ skillDir }}
              search={skillFileSearch(path)}
              activeOptions={{ exact: true }}
              title={path}
              analyticsId="builtin-skill-file"
              analyticsCategory="skills"
              className="flex h-7 shrink-0 items-center gap-2 rounded-md px-2 text-secondary-foreground text-sm transition-colors hover:bg-accent hover:text-foreground aria-[current=page]:bg-accent aria-[current=page]:text-foreground"
            >
              <Icon name="IconFileText" size={14} className="shrink-0 text-icon-stroke" />
              <span className="truncate">{path}</span>
            </AppLink>
          ))}
        </nav>
        <div key={filePath} className="flex min-w-0 flex-1 flex-col overflow-y-auto">
          <div className="mx-auto flex w-full max-w-172 flex-1 flex-col px-5 py-8">
            <BuiltinSkillFileView skillDir={skillDir} filePath={filePath} />
          </div>
        </div>
      </div>
    </div>
  );
}
