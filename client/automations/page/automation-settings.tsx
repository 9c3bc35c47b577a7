/*
 * Lays out an automation's settings in one column: icon and title, a note on templates, triggers,
 * instructions, then model, run-as and app restrictions. Who may change what is worked out once at
 * the top and handed down as two sets of props. One follows the user's rights alone, the other
 * also locks what an installed automation takes from its listing.
 */
import { type ReactNode, useId } from "react";
import { AutomationAppRestrictions } from "@/client/automations/settings/automation-app-restrictions";
import { AutomationDefaultModelSetting } from "@/client/automations/settings/automation-default-model-setting";
import { RunAsSetting } from "@/client/automations/settings/run-as/run-as-setting";
import { InstalledInstructionsNote } from "@/client/automations/shared/installed-instructions-note";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { useDuplicateCanvas } from "@/client/library/item-menu/use-duplicate-canvas";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { InstallTemplateButton } from "@/client/things/publication/install/install-template-button";
import { AutomationInstructions } from "./automation-instructions";
import { AutomationIconEditor } from "./header/automation-icon-editor";
import { AutomationTitleInput } from "./header/automation-title-input";
import { SourceAutomationMessage } from "./source-automation-message";
import { AutomationTriggersList } from "./triggers/automation-triggers-list";

/**
 * Shown in place of the general message where the user could edit the automation, but its listing
 * decides the value.
 */
const INSTALLED_MESSAGE = "This follows the Marketplace listing. Duplicate the automation to change it.";

/** What an automation is called, when it runs, what it does then, and how. */
export function AutomationSettings({ canvas }: { readonly canvas: AutomationCanvas }) {
  const isTemplate = canvas.canvas_type === "agent_template";
  // A template is locked here even for those with edit rights, its owner included.
  const readOnly = isTemplate || !canEditCanvas(canvas);
  const isOwner = canvas.current_permission_level === "owner";
  // With an id here, a viewer of the template reads that it is installed, and the install button
  // gets the id too.
  const installedId = canvas.current_user_install_canvas_id;
  // Of a template its owner learns in each place how it is changed.
  const readOnlyMessage = isTemplate && isOwner ? undefined : "You can read this, but not change it.";
  // For the title and run-as, which stay the user's own to change after an install.
  const reading = { readOnly, readOnlyMessage };
  // What was installed follows its listing there, and the settings say so.
  const isInstalled = Boolean(canvas.source_template_canvas_id);
  // An installed automation that its user may edit gives readOnly false, so the default model and
  // app restrictions are locked with the Marketplace message while title, triggers and run-as stay
  // open. Where the user can't edit it anyway, the general message stays, since duplicating isn't
  // the reason they are locked out.
  const published =
    isInstalled && !readOnly ? { readOnly: true, readOnlyMessage: INSTALLED_MESSAGE } : reading;
  // The icon editor is told only of templates, because it checks the edit right itself. The
  // install button is left out for the template's owner, who gets the way to the source automation
  // instead.
  return (
    // As wide as a canvas's text, with the same room on its left for the handles of blocks.
    <div className="mx-auto flex max-w-[46rem] flex-col gap-6 px-7 pt-8 pb-16 sm:px-12">
      <header className="flex min-w-0 items-center gap-3">
        <AutomationIconEditor canvas={canvas} readOnly={isTemplate} />
        <AutomationTitleInput canvas={canvas} {...reading} />
      </header>
      {isTemplate && (
        <Alert variant="note">
          <Icon name="IconCircleInfo" />
          <AlertDescription>
            <p>
              <SourceAutomationMessage
                isOwner={isOwner}
                sourceAgentId={canvas.source_canvas_id}
                ownerAction="change this template"
                viewerMessage={
                  installedId
                    ? "You have installed this template."
                    : "Install this template to get an automation that you can change."
                }
              />
            </p>
            {!isOwner && <InstallTemplateButton template={canvas} installedId={installedId} />}
          </AlertDescription>
        </Alert>
      )}
      <Section title="Triggers">
        <AutomationTriggersList canvas={canvas} readOnly={readOnly} />
      </Section>
      <Section title="Instructions">
        {isInstalled && <InstalledInstructions canvas={canvas} />}
        <AutomationInstructions canvas={canvas} />
      </Section>
      <div className="flex flex-col">
        <AutomationDefaultModelSetting canvas={canvas} {...published} />
        <RunAsSetting canvas={canvas} {...reading} />
        <AutomationAppRestrictions canvas={canvas} {...published} />
      </div>
    </div>
  );
}

function InstalledInstructions({ canvas }: { readonly canvas: AutomationCanvas }) {
  // The label comes from the hook along with the pending state, and the button is disabled while a
  // copy is being made so that a second click doesn't start another.
  const { label, isDuplicating, duplicate } = useDuplicateCanvas(canvas);
  return (
    <div className="flex flex-wrap items-center justify-between gap-2">
      <InstalledInstructionsNote canvas={canvas} className="flex-[1_1_16rem]" />
      <Button
        variant="outline"
        size="xs"
        disabled={isDuplicating}
        analyticsId="duplicate-installed-automation"
        analyticsCategory="workflow-canvas"
        onClick={(click) => void duplicate(click)}
      >
        <Icon name="IconSquareBehindSquare2" size={14} />
        {label}
      </Button>
    </div>
  );
}

function Section({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  // A generated id ties each section to its own heading, so several sections on one page don't
  // clash and screen readers announce them by title.
  const titleId = useId();
  return (
    <section aria-labelledby={titleId} className="flex min-w-0 flex-col gap-2">
      <h2 id={titleId} className="font-medium text-sm">
        {title}
      </h2>
      {children}
    </section>
  );
}
