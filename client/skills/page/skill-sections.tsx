import { useQueryClient } from "@tanstack/react-query";
import type { ReactNode, RefObject } from "react";
import type { Canvas } from "@/api/types";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { CardGrid } from "@/client/kit/basics/card";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { AvailableSkillCard } from "@/client/skills/cards/available-skill-card";
import { InstalledSkillCard } from "@/client/skills/cards/installed-skill-card";
import { skillCardSkeletons } from "@/client/skills/cards/skill-card";
import { useAskForAllUsers } from "@/client/things/sharing/for-all-users/for-all-users-dialog-host";
import { refreshSkillLists } from "@/client/things/skill/refresh-skill-lists";
import { useSkillBulkActions } from "@/client/things/skill/use-skill-bulk-actions";
import type { SkillList } from "./use-skill-list";

/** As many as fill three rows of a wide window; the rest has a view of its own. */
const FIRST_SKILLS = 9;

interface SectionProps {
  readonly skillList: SkillList;
  /** The page's scrolling area. */
  readonly scroller: RefObject<HTMLElement | null>;
  /** With it only the first skills are shown, and a way to all. */
  readonly onShowAll?: (() => void) | undefined;
  /** Tries again whatever the page failed to load. */
  readonly onRetry: () => void;
  /** Stands in place of the section when it has no skills. */
  readonly emptyState: ReactNode;
}

/** The skills that the user has. */
export function InstalledSkills(props: SectionProps) {
  const queryClient = useQueryClient();
  const { skills, usersById } = props.skillList;
  return (
    <SkillSection
      {...props}
      title="Installed"
      skills={skills}
      renderCard={(skill) => (
        <InstalledSkillCard
          key={skill.id}
          skill={skill}
          usersById={usersById}
          // Places that offer the same skill show whether the user has it.
          onDelete={() => void refreshSkillLists(queryClient)}
        />
      )}
    />
  );
}

interface OrganizationSkillsProps extends SectionProps {
  /** Those of the list that are shown. */
  readonly skills: readonly Canvas[];
}

/** The skills that others share with the user. */
export function OrganizationSkills(props: OrganizationSkillsProps) {
  const isAdmin = useIsOrgAdmin();
  const askForAllUsers = useAskForAllUsers();
  const { installSkills, installingSkillIds } = useSkillBulkActions();
  return (
    <SkillSection
      {...props}
      title="From your organization"
      renderCard={(skill) => (
        <AvailableSkillCard
          key={skill.id}
          skill={skill}
          usersById={props.skillList.usersById}
          isInstalling={installingSkillIds.has(skill.id)}
          onInstall={() => void installSkills([skill])}
          onForceInstall={isAdmin ? () => askForAllUsers({ skill, kind: "install" }) : undefined}
        />
      )}
    />
  );
}

interface SkillSectionProps extends OrganizationSkillsProps {
  readonly title: string;
  readonly renderCard: (skill: Canvas) => ReactNode;
}

function SkillSection({
  title,
  skillList: { list, isLoading },
  skills,
  scroller,
  onShowAll,
  onRetry,
  emptyState,
  renderCard,
}: SkillSectionProps) {
  const { hasNextPage, isFetchingNextPage, fetchNextPage } = list;
  const shown = onShowAll ? skills.slice(0, FIRST_SKILLS) : skills;
  const hasMore = hasNextPage || shown.length < skills.length;
  // What is left out of a page may leave too few of it.
  const needsNextPage = !onShowAll || skills.length < FIRST_SKILLS;
  const isEmpty = skills.length === 0 && !isLoading && !hasNextPage;

  if (list.error && skills.length === 0) {
    return (
      <ErrorState
        error={list.error}
        title="Failed to load skills"
        onRetry={onRetry}
        isRetrying={list.isFetching}
        analyticsCategory="skills"
      />
    );
  }
  if (isEmpty) return emptyState;
  return (
    <section aria-label={title} className="flex flex-col gap-2">
      <SectionHeader
        title={title}
        count={hasNextPage || isLoading ? undefined : skills.length}
        onShowAll={hasMore ? onShowAll : undefined}
        analyticsCategory="skills"
      />
      <CardGrid aria-busy={isLoading}>{isLoading ? skillCardSkeletons : shown.map(renderCard)}</CardGrid>
      {needsNextPage && !isLoading && (
        <InfiniteListLoader
          hasNextPage={hasNextPage}
          isFetchingNextPage={isFetchingNextPage}
          fetchNextPage={fetchNextPage}
          loadingText="Loading more skills..."
          scrollRootRef={scroller}
          rootMargin="600px 0px"
        />
      )}
    </section>
  );
}
