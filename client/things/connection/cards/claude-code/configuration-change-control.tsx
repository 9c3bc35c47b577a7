/*
 * Draws the button and the message for one change of configuration, for installing and
 * uninstalling alike. It keeps no state: the caller holds the result of useConfigurationChange and
 * spreads it in, so the surrounding dialog can react to the same outcome.
 */
import { isDesktopApp } from "@/client/core/device/device";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon, type IconProps } from "@/client/kit/icons/icon";
import type { useConfigurationChange } from "./use-configuration-change";

interface ConfigurationChangeControlProps
  extends ReturnType<typeof useConfigurationChange>,
    Pick<ButtonProps, "variant" | "analyticsId"> {
  readonly icon: IconProps["name"];
  /** What the button says before, during and after the change. */
  readonly labels: { readonly idle: string; readonly running: string; readonly success: string };
  readonly successMessage: string;
  readonly onDone: () => void;
  readonly className?: string;
}

/** Has the desktop client change Claude Code's configuration, and says how that went. Browsers can't: there is none. */
export function ConfigurationChangeControl({
  state,
  run,
  variant,
  analyticsId,
  icon,
  labels,
  successMessage,
  onDone,
  className,
}: ConfigurationChangeControlProps) {
  // In a browser the command beside this control is the only way left.
  if (!isDesktopApp()) return null;
  const isRunning = state.status === "running";
  // Success keeps the button disabled, so the change isn't made twice. An error leaves it enabled
  // and gives it the idle label again, which makes it a retry.
  const isDone = state.status === "success";
  return (
    <div className={cn("flex flex-wrap items-center gap-3", className)}>
      <Button
        variant={variant}
        size="sm"
        disabled={isRunning || isDone}
        analyticsId={analyticsId}
        onClick={async () => {
          // A failed run skips onDone, so the caller refreshes only after a real change.
          if (await run()) onDone();
        }}
      >
        {isRunning ? (
          <Spinner aria-label={undefined} className={cn(variant === "destructive" && "text-current")} />
        ) : (
          <Icon name={isDone ? "IconCheckmark2" : icon} />
        )}
        {state.status === "error" ? labels.idle : labels[state.status]}
      </Button>
      <span role="status" className="text-sm">
        {isDone && <span className="text-success">{successMessage}</span>}
        {state.status === "error" && <span className="text-destructive">{state.message}</span>}
      </span>
    </div>
  );
}
