/*
 * Fills the window with a reason and a way out when no question can be asked. The caller supplies
 * icon, title and description, while the button is the same in each case: it sends the host a
 * message to open the main app. Nothing here tracks whether the obstacle is gone; the page that
 * chose this state decides that when it renders again.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

interface GlobalAskEmptyStateProps {
  readonly icon: IconName;
  readonly title: string;
  readonly description: string;
}

/** Says why nothing can be asked here yet, and leads to where that changes. */
export function GlobalAskEmptyState({ icon, title, description }: GlobalAskEmptyStateProps) {
  // The column is as high as the screen, so `m-auto` centres the message in the space that the
  // header leaves.
  return (
    <div className="flex h-screen flex-col bg-background text-foreground">
      <GlobalAskHeader />
      <div className="m-auto flex max-w-sm flex-col items-center gap-2 px-6 text-center">
        <Icon name={icon} size={28} className="text-icon-stroke" />
        <h1 className="font-medium">{title}</h1>
        <p className="text-secondary-foreground text-sm">{description}</p>
        <Button
          size="sm"
          className="mt-3"
          analyticsId="global-ask-empty-state-action"
          analyticsCategory="global-ask"
          onClick={() => appBridge.send("global-ask-window:open-main-app")}
        >
          Open Korvel
        </Button>
      </div>
    </div>
  );
}

function GlobalAskHeader() {
  return (
    <header className="flex h-11 shrink-0 items-center gap-2 border-border border-b px-4 font-medium text-sm">
      <Icon name="IconAtom" className="text-icon-stroke" />
      Ask Korvel
    </header>
  );
}
