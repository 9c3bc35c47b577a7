import type { SkillInstallSource } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { useSkillImport } from "@/client/things/skill/use-skill-import";

interface InstallSkillButtonProps {
  /** As people read it. */
  readonly name: string;
  readonly isInstalled: boolean;
  readonly source: SkillInstallSource;
  readonly analyticsId: string;
}

/** At the foot of a card: brings a skill from elsewhere into the workspace, or says that the user has it. */
export function InstallSkillButton({ name, isInstalled, source, analyticsId }: InstallSkillButtonProps) {
  const { importSkill, isPending } = useSkillImport();
  if (isInstalled) {
    return (
      <Button variant="outline" size="compact" disabled aria-label={`${name} installed`}>
        <Icon name="IconCheckmark2" size={14} />
        Installed
      </Button>
    );
  }
  return (
    <Button
      variant="secondary"
      size="compact"
      disabled={isPending}
      analyticsId={analyticsId}
      analyticsCategory="skills"
      onClick={() => void importSkill(source, { successMessage: `${name} installed` })}
    >
      <Icon name="IconShareArrowDown" size={14} />
      {isPending ? "Installing..." : "Install for you"}
    </Button>
  );
}
