import { useNavigate } from "@tanstack/react-router";
import type { ReactElement } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Dialog, DialogContent, DialogTrigger } from "@/client/kit/overlays/dialog";
import { TemplateSteps } from "./template-steps";
import { useAutomationCreation } from "./use-automation-creation";

interface AutomationsTemplatesDialogProps {
  readonly isOpen: boolean;
  readonly setIsOpen: (isOpen: boolean) => void;
  /** Of an automation that takes over a template or begins anew. Without it a new one is created. */
  readonly canvasId?: string;
  /** The template that is looked at first. */
  readonly initialTemplateId?: string | undefined;
  /** The element that opens the dialog, in place of the button "New automation". */
  readonly customTrigger?: ReactElement;
  /** Called when the user closes the dialog. Without it the address no longer asks for the dialog. */
  readonly onClose?: () => void;
}

/** Begins an automation: from a description, from a template or empty. Draws the element that opens it. */
export function AutomationsTemplatesDialog({
  isOpen,
  setIsOpen,
  canvasId,
  initialTemplateId,
  customTrigger = <NewAutomationButton />,
  onClose,
}: AutomationsTemplatesDialogProps) {
  const navigate = useNavigate();
  const leaveAddress = () =>
    navigate({ to: ".", search: ({ create: _, ...search }) => search, state: true, replace: true });
  const creation = useAutomationCreation({
    canvasId,
    // Who goes back from the new automation finds the page without the dialog.
    async onDone() {
      setIsOpen(false);
      if (!canvasId && !onClose) await leaveAddress();
    },
  });

  const changeOpen = (next: boolean) => {
    // What was asked for is on its way, and opens by itself.
    if (creation.isPending) return;
    setIsOpen(next);
    if (next) return;
    if (onClose) onClose();
    else void leaveAddress();
  };
  return (
    <Dialog open={isOpen} onOpenChange={changeOpen}>
      <DialogTrigger
        render={customTrigger}
        analyticsId="create-automation-trigger"
        analyticsCategory="agents"
      />
      <DialogContent className="h-[80vh] max-w-220" innerClassName="p-5 sm:p-8">
        <TemplateSteps
          isEditing={canvasId !== undefined}
          initialTemplateId={initialTemplateId}
          creation={creation}
        />
      </DialogContent>
    </Dialog>
  );
}

function NewAutomationButton(props: object) {
  return (
    <Button {...props} size="xs" analyticsId="create-workflow" analyticsCategory="agents">
      <Icon name="IconPlusSmall" />
      New {entityLabels.automation}
    </Button>
  );
}
