/*
 * Fills the place of the installed skills with two ways to get some: a menu for importing, which
 * takes onZipFile for a zip file, and a button that calls onExploreAvailable. It holds no state;
 * the page that renders it supplies both actions, decides when it appears, and answers the second
 * by showing its "discovery" view.
 */
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { SkillImportMenu } from "@/client/skills/import/skill-import-menu";

interface SkillsEmptyStateProps {
  readonly onZipFile: (file: File) => void;
  readonly onExploreAvailable: () => void;
}

/** Stands where the user's skills will be. */
export function SkillsEmptyState({ onZipFile, onExploreAvailable }: SkillsEmptyStateProps) {
  return (
    <EmptyState
      icon="IconBuildingBlocks"
      title="No skills installed yet. Teach Korvel how your team works"
      description="Skills teach Korvel how to do specific tasks your way. Install once, used automatically whenever relevant."
      className="rounded-lg border border-border"
    >
      <SkillImportMenu onZipFile={onZipFile} />
      <Button
        variant="secondary"
        size="xs"
        analyticsId="explore-available-skills"
        analyticsCategory="skills"
        onClick={onExploreAvailable}
      >
        Explore available skills
      </Button>
    </EmptyState>
  );
}
