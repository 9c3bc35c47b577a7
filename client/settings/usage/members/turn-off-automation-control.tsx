/*
 * Draws a small icon button that turns one automation off, but only after a dialog was confirmed.
 * Opening and closing run through `changeOpen`, which also resets what belongs to a single visit
 * of the dialog: the typed reason and the remembered place for the focus. Confirming looks up that
 * place first and then calls `turnOff` from `useTurnOffAutomation` with the reason. When
 * `disabled` is set, the button can't be pressed and says why.
 */
import { useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { Label } from "@/client/kit/forms/label";
import { Textarea } from "@/client/kit/forms/textarea";
import { Icon } from "@/client/kit/icons/icon";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useTurnOffAutomation } from "@/client/settings/usage/use-turn-off-automation";

/**
 * Ties the label to the text field and names the field in analytics.
 */
const REASON_ID = "usage-disable-agent-reason";
const REASON_MAX_LENGTH = 1000;

interface TurnOffAutomationControlProps {
  readonly canvasId: string;
  readonly name: string;
  readonly disabled: boolean;
}

/** Stops somebody's automation, after a question and with a reason for its creator. */
export function TurnOffAutomationControl({ canvasId, name, disabled }: TurnOffAutomationControlProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [reason, setReason] = useState("");
  const turnOff = useTurnOffAutomation(canvasId);
  const buttonRef = useRef<HTMLButtonElement>(null);
  // Filled only on confirming. While it is null, `finalFocus` answers `true` and leaves the choice
  // to the dialog.
  const nameRef = useRef<HTMLElement>(null);
  const changeOpen = (open: boolean) => {
    setIsOpen(open);
    // A link remembered from an earlier confirmation would otherwise take the focus after a mere
    // cancel. Closing drops the text, so the next opening starts with an empty field.
    if (open) nameRef.current = null;
    else setReason("");
  };
  return (
    <>
      <DisabledReason reason={disabled ? "Only admins can turn off automations" : null}>
        <Tooltip content={`Turn off ${name}`} disabled={disabled}>
          <Button
            ref={buttonRef}
            variant="ghost"
            size="iconXs"
            aria-label={`Turn off ${name}`}
            disabled={disabled}
            analyticsId="usage-disable-agent"
            analyticsCategory="usage"
            onClick={() => changeOpen(true)}
          >
            <Icon name="IconCircleX" size={14} />
          </Button>
        </Tooltip>
      </DisabledReason>
      <ConfirmDialog
        open={isOpen}
        onOpenChange={changeOpen}
        finalFocus={() => nameRef.current ?? true}
        title={`Turn off ${name}?`}
        description="The automation will stop running on its schedule and stop responding in channels and to events. The automation's creator will be notified. They can activate it again from the automation view."
        confirmLabel="Turn off automation"
        variant="destructive"
        analyticsId="usage-disable-agent-confirm"
        onConfirm={() => {
          // The button goes once the automation is off: the focus moves on to the automation's name.
          nameRef.current = buttonRef.current?.closest("li")?.querySelector("a") ?? null;
          // Still the typed text, even if the dialog closes and clears the state meanwhile,
          // because this handler holds the value of its own render. Without any input it is an
          // empty string.
          turnOff(reason);
        }}
      >
        <div className="flex flex-col gap-2">
          <Label htmlFor={REASON_ID}>
            Reason <span className="font-normal text-secondary-foreground">(optional)</span>
          </Label>
          <Textarea
            id={REASON_ID}
            rows={3}
            maxLength={REASON_MAX_LENGTH}
            placeholder="Shared with the automation's creator."
            value={reason}
            onChange={(event) => setReason(event.target.value)}
            className="min-h-20"
            analyticsId={REASON_ID}
            analyticsCategory="usage"
          />
        </div>
      </ConfirmDialog>
    </>
  );
}
