/*
 * Shows a Share button whose tooltip tells who has access, and next to it the share dialog. The
 * dialog's open state comes from useShareSettings, which keeps it in the page address, so a link
 * can open it as well as a click. When templates are enabled and the canvas may be published, the
 * button opens a popover of entries first, and its access entry opens that same dialog.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type ComponentProps, useEffect, useState } from "react";
import type { Canvas } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { canPublishAgentTemplate } from "@/client/things/publication/can-publish-agent-template";
import { useMarketplacePublishing } from "@/client/things/publication/use-marketplace-publishing";
import {
  prepareShareDialog,
  ShareOpenCanvasDialog,
} from "@/client/things/sharing/dialog/share-canvas-dialog";
import { canvasAccessSummary } from "./canvas-access-summary";
import { ShareMenuEntries } from "./share-menu-entries";
import { useShareSettings } from "./use-share-settings";

const CATEGORY = "canvas-topbar";

interface CanvasShareControlProps {
  readonly canvas: Canvas;
  /**
   * Hides the visible label in a narrow container; the button keeps its name for screen readers
   * through aria-label.
   */
  readonly collapseLabelOnNarrow?: boolean;
}

/** Says who has access to the canvas of a page, and opens the dialog that changes it. */
export function CanvasShareControl({ canvas, collapseLabelOnNarrow = false }: CanvasShareControlProps) {
  const { features } = useFeaturesConfig();
  const { isOpen, setIsOpen } = useShareSettings();
  // Runs here and not in the button, so a dialog opened by the address refreshes the canvas too.
  useFreshCanvas(canvas.id, isOpen);
  const look = { canvas, collapseLabelOnNarrow };
  return (
    <>
      {features.agent_templates && canPublishAgentTemplate(canvas) ? (
        <SharePopover {...look} onManageAccess={() => setIsOpen(true)} />
      ) : (
        <ShareButton
          {...look}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          analyticsId="share-canvas"
          onPointerEnter={prepareShareDialog}
          onFocus={prepareShareDialog}
          onClick={() => setIsOpen(true)}
        />
      )}
      <ShareOpenCanvasDialog canvas={canvas} open={isOpen} onOpenChange={setIsOpen} />
    </>
  );
}

/** Who decides about access sees how it is now. */
function useFreshCanvas(canvasId: string, isOpen: boolean): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    // Marks the cached canvas as stale whenever the dialog opens, or is already open on mount, so
    // that a mounted query fetches it again. Closing does nothing.
    if (isOpen) void queryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
  }, [queryClient, canvasId, isOpen]);
}

interface ShareButtonProps extends CanvasShareControlProps, Omit<ComponentProps<typeof Button>, "children"> {}

/**
 * The remaining props go to Button first and the fixed ones after them, so callers can add
 * handlers and aria attributes but cannot change the variant, size or class.
 */
function ShareButton({ canvas, collapseLabelOnNarrow, ...props }: ShareButtonProps) {
  const { user } = useSession();
  const { text, icon } = canvasAccessSummary(canvas);
  // The summary's "Organization" is a marker to be replaced: with an organization named
  // "Northwind" the tooltip reads "Northwind has access". A missing or empty name leaves the word
  // itself. The comparison depends on the exact text that canvasAccessSummary returns.
  const who = text === "Organization" ? user?.organization?.name || text : text;
  return (
    <Tooltip content={`${who} has access`}>
      <Button
        {...props}
        variant="ghost"
        size="xs"
        aria-label="Share"
        analyticsCategory={CATEGORY}
        className={cn("gap-1.5 shadow-none", collapseLabelOnNarrow && "@max-md:size-6 @max-md:px-0")}
      >
        <Icon name={icon} className="text-icon-stroke" />
        <span className={cn(collapseLabelOnNarrow && "@max-md:hidden")}>Share</span>
      </Button>
    </Tooltip>
  );
}

interface SharePopoverProps extends CanvasShareControlProps {
  readonly onManageAccess: () => void;
}

/** For automations that can be published too. */
function SharePopover({ onManageAccess, ...look }: SharePopoverProps) {
  const { canvas } = look;
  // Open state of the popover alone, separate from the dialog's state in the address.
  const [isOpen, setIsOpen] = useState(false);
  // Called here and not inside the popover's content, because the dialogs it returns are drawn
  // beside the popover and must outlive it: an entry closes the popover before it opens one of
  // them.
  const publication = useMarketplacePublishing(canvas);
  return (
    <>
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <PopoverTrigger
          render={<ShareButton {...look} />}
          analyticsId="share-canvas-template-popover"
          analyticsCategory={CATEGORY}
        />
        <PopoverContent align="end" aria-label="Share" className="w-64 p-1">
          <ShareMenuEntries
            canvas={canvas}
            type="popover"
            publication={publication}
            onManageAccess={onManageAccess}
            onClose={() => setIsOpen(false)}
            analyticsCategory={CATEGORY}
          />
        </PopoverContent>
      </Popover>
      {publication.publishDialog}
      {publication.historyDialog}
    </>
  );
}
