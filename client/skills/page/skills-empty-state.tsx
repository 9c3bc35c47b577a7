import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";

interface SkillsEmptyStateProps {
  readonly onExploreAvailable: () => void;
}

/** Stands where the user's skills will be. */
export function SkillsEmptyState({ onExploreAvailable }: SkillsEmptyStateProps) {
  return (
    <EmptyState
      icon="IconBuildingBlocks"
      title="No skills installed yet. Teach Korvel how your team works"
      description="Skills teach Korvel how to do specific tasks your way. Install once, used automatically whenever relevant."
      className="rounded-lg border border-border"
    >
      <Button
        variant="secondary"
        size="sm"
        analyticsId="explore-available-skills"
        analyticsCategory="skills"
        onClick={onExploreAvailable}
      >
        Explore available skills
      </Button>
    </EmptyState>
  );
}
