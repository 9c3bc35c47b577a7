/*
 * Tells the user that a system must be connected before it can start automations, and offers the
 * link that fits. The system's connection scope, the connect address and the user's admin rights
 * together decide the wording and the link. An address of its own wins over the settings pages,
 * and a user who may not connect gets no link, just the way back. Links within the app close the
 * step as they are followed; the external one leaves it open.
 */
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { AppLink } from "@/client/kit/basics/app-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { DialogFooter } from "@/client/kit/overlays/dialog";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";
import { TriggerSystemIcon } from "./trigger-system-icon";
import { useTriggerSources } from "./use-trigger-sources";

const CATEGORY = "agent-triggers";

interface ConnectSystemStepProps {
  readonly systemKey: string;
  readonly connectUrl: string | null;
  readonly label: string;
  readonly onClose: () => void;
}

/** Leads to where a system is connected that can't start automations yet. */
export function ConnectSystemStep({ systemKey, connectUrl, label, onClose }: ConnectSystemStepProps) {
  // Connecting happens in another window: the systems to choose from are asked for again afterwards.
  useConnectionRefetch();
  const { eventSystems } = useTriggerSources();
  // May find nothing. The system then counts as one of the workspace, so a user who isn't an admin
  // is told to ask one.
  const system = eventSystems.find(({ key }) => key === systemKey);
  const isPersonal = system?.connection_scope === "user";
  // What has an address of its own is installed for the whole workspace.
  const canConnect = useIsOrgAdmin() || (isPersonal && !connectUrl);
  // Shared by all three links, so they look and report alike. `as const` keeps "primary" and "sm"
  // as literal types, which the spread props need.
  const link = {
    variant: "primary",
    size: "sm",
    analyticsId: `connect-step-${systemKey}`,
    analyticsCategory: CATEGORY,
    children: `Connect ${label}`,
  } as const;

  // For a user who isn't an admin, a personal system without an address leads to the account's
  // connections, while the same system with an address offers no link.
  return (
    <>
      <div className="m-auto flex max-w-sm flex-col items-center gap-3 py-4 text-center">
        <span aria-hidden>
          <TriggerSystemIcon systemKey={systemKey} className="size-10" />
        </span>
        <h3 className="font-semibold text-lg">Connect {label} to add a trigger</h3>
        <p className="text-pretty text-secondary-foreground text-sm">
          This trigger requires {label} to be connected to your {isPersonal ? "account" : "workspace"}.
          {!canConnect && " Ask an admin to connect it."}
        </p>
      </div>
      <DialogFooter>
        <Button
          variant="ghost"
          size="sm"
          analyticsId="connect-step-back"
          analyticsCategory={CATEGORY}
          onClick={onClose}
        >
          Back
        </Button>
        {!canConnect ? null : connectUrl ? (
          <ExternalLink href={connectUrl} {...link} />
        ) : isPersonal ? (
          <AppLink
            to="/settings/account/connections"
            search={{ connect: system?.connection_listing_id ?? systemKey }}
            onClick={onClose}
            {...link}
          />
        ) : (
          <AppLink to="/settings/org/channels" search={{ channel: systemKey }} onClick={onClose} {...link} />
        )}
      </DialogFooter>
    </>
  );
}
