/*
 * Offers one of two controls for a template: a link to the automation the user already has from
 * it, or a button that installs one. The close callback is reached either way, by the link on its
 * click and by the button through the install hook, once the install has succeeded.
 */
import type { Canvas } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { TEMPLATES_CATEGORY } from "./templates-category";
import { useInstallAgentTemplate } from "./use-install-agent-template";

interface InstallTemplateButtonProps {
  readonly template: Canvas;
  /** What the user has installed from the template. */
  readonly installedId: string | null | undefined;
  /** Called before the user's own automation opens. */
  readonly onClose?: () => void;
}

/** Installs a template, or opens what the user has installed from it. */
export function InstallTemplateButton({ template, installedId, onClose }: InstallTemplateButtonProps) {
  const { installAgentTemplate, isInstalling } = useInstallAgentTemplate(onClose);
  // A null, undefined or empty id all lead to the install button.
  if (installedId) {
    return (
      <AppLink
        to="/agents/$agentId"
        params={{ agentId: installedId }}
        data-tab-title={template.title || "Untitled automation"}
        variant="primary"
        size="sm"
        analyticsId="open-installed-agent-from-template"
        analyticsCategory={TEMPLATES_CATEGORY}
        onClick={onClose}
      >
        Open your automation
      </AppLink>
    );
  }
  // Disabled while an install runs. The click event goes along because the hook hands it to its
  // one-at-a-time runner.
  return (
    <Button
      size="sm"
      disabled={isInstalling}
      analyticsId="use-agent-template"
      analyticsCategory={TEMPLATES_CATEGORY}
      onClick={(event) => installAgentTemplate(template.id, event)}
    >
      <Icon name="IconArrowDownWall" size={14} />
      {isInstalling ? "Installing..." : "Install for you"}
    </Button>
  );
}
