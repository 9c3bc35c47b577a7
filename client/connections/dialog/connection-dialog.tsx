/*
 * Shows one connection in a dialog that switches between an overview, technical details and
 * sharing. The current view is state of the component inside the dialog's content, and every
 * switch moves the focus to the popup before it changes that state. `ConnectionDialogBody`
 * supplies the overview's actions, and its Share button leads to the sharing view; the other two
 * views have a common frame with a Back button. A view whose data is absent falls through to the
 * overview.
 */
import { type ReactNode, useRef, useState } from "react";
import type { Connection, User } from "@/api/types";
import { shareableConnectionId } from "@/client/connections/sharing/model/shareable-connection";
import { ConnectionSharingPanel } from "@/client/connections/sharing/panel/connection-sharing-panel";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { useSession } from "@/client/core/session/session";
import { DetailList, DetailRow } from "@/client/kit/basics/detail-list";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Dialog, DialogContent, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { StepFadeTransition } from "@/client/kit/overlays/step-fade-transition";
import { UserPill } from "@/client/kit/people/user-pill";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { getConnectionMcpServer } from "@/client/things/connection/connection";
import { ConnectionDialogBody } from "./connection-dialog-body";
import { ConnectorDescription } from "./connector/connector-description";
import { ConnectorFacts } from "./connector/connector-facts";
import { McpTechnicalDetails } from "./connector/mcp-technical-details";

/**
 * The names also serve as the `step` of the fade transition around each view.
 */
type DialogView = "overview" | "technical" | "sharing";

interface ConnectionDialogProps {
  readonly connection: Connection;
  /** Who has connected it, where that isn't plain. */
  readonly setupBy?: User | undefined;
  readonly open: boolean;
  /**
   * Called with false when the dialog asks to close, and also when something inside disconnects
   * the connection or navigates away. The owner must then set `open`, since the dialog keeps no
   * state of its own for it.
   */
  readonly onOpenChange: (open: boolean) => void;
}

/** One connection: what it is, what can be done with it, with whom it is shared. */
export function ConnectionDialog({ open, onOpenChange, ...props }: ConnectionDialogProps) {
  // Takes the focus on opening, in place of the first button, and again at each change of view.
  const popup = useRef<HTMLDivElement>(null);
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      {/* Its content goes when it closes, and the view that showed with it. */}
      <DialogContent ref={popup} initialFocus={popup} className="max-w-120">
        <ConnectionViews
          {...props}
          onClose={() => onOpenChange(false)}
          // The button that changes the view goes with the old one, and would take the focus out of the dialog.
          onViewChange={() => popup.current?.focus()}
        />
      </DialogContent>
    </Dialog>
  );
}

interface ConnectionViewsProps extends Pick<ConnectionDialogProps, "connection" | "setupBy"> {
  /**
   * Reaches the body, the sharing panel and the pill of the person who set the connection up, so
   * that the dialog doesn't stay open over the place they lead to.
   */
  readonly onClose: () => void;
  readonly onViewChange: () => void;
}

/**
 * Separate from `ConnectionDialog` so that the view's state lives inside the dialog's content.
 * Held one level up, it would outlast closing, and the dialog could reopen on technical details or
 * sharing.
 */
function ConnectionViews({ connection, setupBy, onClose, onViewChange }: ConnectionViewsProps) {
  const { user } = useSession();
  const [view, setView] = useState<DialogView>("overview");
  // The focus moves first, while the pressed button is still in the document; the new view is
  // rendered only after this handler.
  const show = (next: DialogView) => {
    onViewChange();
    setView(next);
  };
  const server = getConnectionMcpServer(connection);
  // Computed the same way as in the body's `ShareButton`, so the button appears under the same
  // condition that lets the sharing view open.
  const shareableId = shareableConnectionId(connection, user?.id);

  // The view's name alone isn't enough: should the connection lose its server while this view is
  // open, the overview shows instead of a view with nothing to describe.
  if (view === "technical" && server) {
    return (
      <FurtherView
        step={view}
        title="Technical details"
        backAnalytics={{
          analyticsId: "connection-dialog-back-from-technical-details",
          analyticsCategory: "settings",
        }}
        onBack={() => show("overview")}
      >
        <McpTechnicalDetails mcpServer={server} />
      </FurtherView>
    );
  }
  // Guarded like the technical view. The panel works with the shareable id, which replaces the
  // connection's own in the copy passed to it.
  if (view === "sharing" && shareableId) {
    return (
      <FurtherView
        step={view}
        title={`Share ${connection.name}`}
        backAnalytics={{
          analyticsId: "connection-dialog-back-from-sharing",
          analyticsCategory: "connection-sharing",
        }}
        onBack={() => show("overview")}
      >
        <ConnectionSharingPanel connection={{ ...connection, id: shareableId }} onNavigateAway={onClose} />
      </FurtherView>
    );
  }
  // Only `body` is used, as it already holds notices, account, QR code and buttons. Going to
  // another view unmounts this component, and with it the state of which edit, delete or calendar
  // dialog is open.
  return (
    <ConnectionDialogBody connection={connection} requestClose={onClose} onShare={() => show("sharing")}>
      {({ body }) => (
        <StepFadeTransition step="overview">
          <div className="flex min-w-0 flex-col gap-4">
            <DialogHeader>
              <DialogTitle className="flex min-w-0 items-center gap-3">
                <span className="flex size-8 shrink-0 items-center justify-center rounded-md border border-border">
                  <ConnectionLogo connection={connection} fallbackUrl={mcpLogoUrl} className="size-5" />
                </span>
                <span className="min-w-0 wrap-anywhere">{connection.name}</span>
              </DialogTitle>
            </DialogHeader>
            <ConnectorDescription connector={connection} />
            <div className="border-border border-t pt-4">{body}</div>
            {/* Of what others share, the person is told only what they may do with it. */}
            {!connection.share && (
              <div className="flex flex-col items-start gap-2 border-border border-t pt-3">
                <DetailList className="w-full">
                  {setupBy && (
                    <DetailRow label="Set up by">
                      <UserPill user={setupBy} onClick={onClose} />
                    </DetailRow>
                  )}
                  <ConnectorFacts connector={connection} />
                </DetailList>
                {server && (
                  <Button
                    variant="link"
                    size="fitContent"
                    className="gap-1 text-sm"
                    analyticsId="connection-dialog-view-technical-details"
                    analyticsCategory="settings"
                    onClick={() => show("technical")}
                  >
                    View technical details
                    <Icon name="IconChevronRight" size={14} />
                  </Button>
                )}
              </div>
            )}
          </div>
        </StepFadeTransition>
      )}
    </ConnectionDialogBody>
  );
}

interface FurtherViewProps {
  readonly step: DialogView;
  readonly title: string;
  /**
   * Spread onto the Back button, so each view reports under its own id and category; sharing uses
   * "connection-sharing" where technical details use "settings".
   */
  readonly backAnalytics: { readonly analyticsId: string; readonly analyticsCategory: string };
  readonly onBack: () => void;
  readonly children: ReactNode;
}

/** A view behind the first one, with the way back. */
function FurtherView({ step, title, backAnalytics, onBack, children }: FurtherViewProps) {
  // `min-w-0` together with `wrap-anywhere` lets a long title, such as one containing a
  // connection's name, break instead of widening the dialog.
  return (
    <StepFadeTransition step={step}>
      <div className="flex min-w-0 flex-col gap-4">
        <DialogHeader>
          <Button
            variant="ghost"
            size="compact"
            {...backAnalytics}
            // Its arrow begins on the dialog's margin, its own edge outside.
            className="-ml-2 gap-1 self-start text-secondary-foreground"
            onClick={onBack}
          >
            <Icon name="IconChevronLeft" size={14} />
            Back
          </Button>
          <DialogTitle className="wrap-anywhere">{title}</DialogTitle>
        </DialogHeader>
        {children}
      </div>
    </StepFadeTransition>
  );
}
