/*
 * Turns an automation's publications and its source status into one state, and that state into a
 * badge with a tooltip and a next step. The publications come from useMarketplacePublishing, which
 * also supplies two of the dialogs, and whether there are unpublished changes comes from a query
 * of its own. A click opens the changes, the listing or the history, and submitting from the
 * changes dialog goes on to the publishing dialog.
 */
import { useNavigate } from "@tanstack/react-router";
import { useState } from "react";
import type { Canvas } from "@/api/types";
import type { MarketplaceChangesDialogProps } from "@/client/automations/marketplace-status/changes/marketplace-changes-dialog";
import { useApiQuery } from "@/client/core/api/queries";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { canPublishAgentTemplate } from "@/client/things/publication/can-publish-agent-template";
import {
  preparePublishingDialogs,
  useMarketplacePublishing,
} from "@/client/things/publication/use-marketplace-publishing";
import { derivePublicationStatus, STATE_LOOKS } from "./publication-status";
import { useMarketplaceStatusRefresh } from "./use-marketplace-status-refresh";

/**
 * Imported on demand, so the dialog's code stays out of what is loaded with the button.
 */
const changesDialog = lateModule(
  () => import("@/client/automations/marketplace-status/changes/marketplace-changes-dialog"),
);

interface AutomationMarketplaceStatusProps {
  readonly canvas: Canvas;
  /**
   * Passed on to the refresh hook. It is on unless a caller turns it off.
   */
  readonly watchContentEdits?: boolean;
  readonly analyticsCategory?: string;
}

/** Tells where an automation stands in the Marketplace, and leads to the next step. Nothing for what was never offered. */
export function AutomationMarketplaceStatus({
  canvas,
  watchContentEdits = true,
  analyticsCategory = "automation-topbar",
}: AutomationMarketplaceStatusProps) {
  const { features } = useFeaturesConfig();
  const navigate = useNavigate();
  // Undefined until the changes are first opened, which keeps the dialog and its late module out
  // of the page. After that it is true or false, and the dialog stays mounted when closed.
  const [showsChanges, setShowsChanges] = useState<boolean>();
  // Both queries and the refresh depend on this, so where the feature is off or the canvas can't
  // be published they are told not to run.
  const enabled = features.agent_templates === true && canPublishAgentTemplate(canvas);
  const publishing = useMarketplacePublishing(canvas, { enabled });
  const { history, latestApproved, listingCanvasId } = publishing;
  // Asked again when the window regains focus, since the automation may have been changed
  // elsewhere meanwhile.
  const { data: source } = useApiQuery(
    "get",
    "/canvas/{canvas_id}/agent_template_publications/source_status",
    { params: { path: { canvas_id: canvas.id } } },
    { enabled, refetchOnWindowFocus: true },
  );
  useMarketplaceStatusRefresh(canvas.id, enabled, watchContentEdits);

  const state = derivePublicationStatus(history, latestApproved, source?.data.has_unpublished_changes);
  // Comes after every hook, because React needs the same hooks in the same order at each render.
  // There is no state when nothing was offered.
  if (!enabled || !state) return null;
  const { label: firstLabel, updateLabel, tooltip, variant } = STATE_LOOKS[state];
  // The update wording needs both an approved version and a state that has such wording. In every
  // other case the first label stands.
  const label = (latestApproved && updateLabel) || firstLabel;
  const openNextStep = () => {
    if (state === "unpublished_changes") setShowsChanges(true);
    else if (state === "published" && listingCanvasId) {
      // Needs the listing's id. A published automation without one opens the history instead, like
      // the states not named here.
      void navigate({ to: "/m/$canvasId", params: { canvasId: listingCanvasId } });
    } else publishing.openHistoryDialog();
  };
  return (
    <>
      <Tooltip content={tooltip}>
        <Button
          variant="ghost"
          size="xs"
          aria-label={`${label}. ${tooltip}`}
          analyticsId={`automation-marketplace-status-${state}`}
          analyticsCategory={analyticsCategory}
          className="shrink-0 px-1"
          onPointerEnter={preparePublishingDialogs}
          onClick={openNextStep}
        >
          <Badge size="sm" rounded="full" variant={variant}>
            {label}
          </Badge>
        </Button>
      </Tooltip>
      {showsChanges !== undefined && (
        <LateChangesDialog
          canvasId={canvas.id}
          open={showsChanges}
          onOpenChange={setShowsChanges}
          onSubmitChanges={publishing.openPublishDialog}
        />
      )}
      {publishing.historyDialog}
      {publishing.publishDialog}
    </>
  );
}

function LateChangesDialog(props: MarketplaceChangesDialogProps) {
  const module = useLateModule(changesDialog);
  // Renders nothing until the module has arrived.
  return module && <module.MarketplaceChangesDialog {...props} />;
}
