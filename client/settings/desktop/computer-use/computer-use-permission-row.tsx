/*
 * Shows one system permission as a row, with a check mark once it is granted and a button to ask
 * for it until then. It keeps no state: the parent says how things stand and acts on the
 * callbacks. A second button for restarting appears only if the parent hands over a callback for
 * it.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

interface ComputerUsePermissionRowProps {
  readonly title: string;
  readonly description: string;
  /**
   * Outranks the rest: once true, neither button is shown, even if `onRestart` is given.
   */
  readonly isAllowed: boolean;
  /** The system is being asked for it. */
  readonly isWorking: boolean;
  /**
   * Blocks both buttons. It is separate from `isWorking`, which changes only the label, so the
   * parent must set both to block a row that is working.
   */
  readonly disabled: boolean;
  readonly onRequest: () => void;
  /** Given while the permission takes effect only after a restart. */
  readonly onRestart?: (() => void) | undefined;
}

/** One permission of the system, with the way to it until it is granted. */
export function ComputerUsePermissionRow({
  title,
  description,
  isAllowed,
  isWorking,
  disabled,
  onRequest,
  onRestart,
}: ComputerUsePermissionRowProps) {
  // Also begins the button's accessible name, followed by the title, so that the same button in
  // several rows can be told apart by ear.
  const label = isWorking ? "Working…" : "Open Settings";
  return (
    <div className="flex min-h-14 flex-wrap items-center justify-between gap-x-6 gap-y-2 py-2.5">
      <div className="min-w-0 flex-1 basis-48">
        <h4 className="font-medium text-sm">{title}</h4>
        <p className="text-pretty text-secondary-foreground text-xs">{description}</p>
      </div>
      {isAllowed ? (
        <span className="flex size-5 items-center justify-center rounded-full bg-success-subtle text-success-subtle-foreground">
          <Icon name="IconCheckmark2" size={12} aria-label={`${title} allowed`} />
        </span>
      ) : (
        <div className="flex items-center gap-2">
          <Button
            variant="secondary"
            size="sm"
            aria-label={`${label}: ${title}`}
            disabled={disabled}
            focusableWhenDisabled
            analyticsId={`computer-use-allow-${title.toLowerCase().replaceAll(" ", "-")}`}
            analyticsCategory="settings"
            onClick={onRequest}
          >
            {label}
          </Button>
          {onRestart && (
            <Button
              size="sm"
              disabled={disabled}
              focusableWhenDisabled
              analyticsId="computer-use-restart"
              analyticsCategory="settings"
              onClick={onRestart}
            >
              Restart Korvel
            </Button>
          )}
        </div>
      )}
    </div>
  );
}
