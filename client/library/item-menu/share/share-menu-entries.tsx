/*
 * Builds the entries for managing access to a canvas and for publishing it, and a submenu that
 * holds them. The entries are shared: ShareSubmenu places them in a dropdown or context menu, and
 * a popover can render ShareMenuEntries directly. Publishing state and dialogs come from
 * useMarketplacePublishing, which the container calls and passes down, so that the container can
 * draw the dialogs outside the entries.
 */
import { useNavigate } from "@tanstack/react-router";
import { useEffect } from "react";
import type { Canvas } from "@/api/types";
import { Separator } from "@/client/kit/basics/separator";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenuSub, ContextMenuSubContent } from "@/client/kit/menus/context-menu";
import { ContextMenuSeparator, ContextMenuSubTrigger } from "@/client/kit/menus/context-menu-items";
import { DropdownMenuSub, DropdownMenuSubContent } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuSeparator, DropdownMenuSubTrigger } from "@/client/kit/menus/dropdown-menu-items";
import {
  type MarketplacePublishing,
  preparePublishingDialogs,
  useMarketplacePublishing,
} from "@/client/things/publication/use-marketplace-publishing";
import { ShareMenuAction } from "./share-menu-action";
import { ShareMenuSection, type ShareMenuType } from "./share-menu-section";

interface ShareSubmenuProps {
  readonly canvas: Canvas;
  readonly type: Exclude<ShareMenuType, "popover">;
  /**
   * Passed on as onManageAccess, the action behind the "Manage access" entry.
   */
  readonly onShareAgent: () => void;
  readonly analyticsCategory: string;
  /**
   * Should be false when the access dialog is drawn outside the menu. This applies to "Manage
   * access" only; the publish and history entries keep the menu open regardless.
   */
  readonly keepMenuOpenOnShare?: boolean;
}

/** The share entries of an automation that can be published, as a menu in its menu. */
export function ShareSubmenu({
  canvas,
  type,
  onShareAgent,
  analyticsCategory,
  keepMenuOpenOnShare = true,
}: ShareSubmenuProps) {
  // Held at this level because the publish and history dialogs are rendered beside the submenu,
  // not in its content. They stay mounted when the submenu closes, but still go away with the
  // parent menu, which is why their entries keep the menu open.
  const publication = useMarketplacePublishing(canvas);
  const face = (
    <>
      <Icon name="IconPeopleAdd" />
      Share
    </>
  );
  const entries = (
    <ShareMenuEntries
      canvas={canvas}
      type={type}
      publication={publication}
      onManageAccess={onShareAgent}
      analyticsCategory={analyticsCategory}
      keepMenuOpenOnManageAccess={keepMenuOpenOnShare}
    />
  );
  return (
    <>
      {type === "dropdown" ? (
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>{face}</DropdownMenuSubTrigger>
          <DropdownMenuSubContent>{entries}</DropdownMenuSubContent>
        </DropdownMenuSub>
      ) : (
        <ContextMenuSub>
          <ContextMenuSubTrigger>{face}</ContextMenuSubTrigger>
          <ContextMenuSubContent>{entries}</ContextMenuSubContent>
        </ContextMenuSub>
      )}
      {publication.publishDialog}
      {publication.historyDialog}
    </>
  );
}

interface ShareMenuEntriesProps {
  readonly canvas: Canvas;
  readonly type: ShareMenuType;
  readonly publication: MarketplacePublishing;
  readonly onManageAccess: () => void;
  /** Closes the popover, before an entry does anything. */
  readonly onClose?: () => void;
  readonly analyticsCategory: string;
  readonly keepMenuOpenOnManageAccess?: boolean;
}

/** Who has access to an automation, and what the Marketplace has of it. */
export function ShareMenuEntries({
  canvas,
  type,
  publication,
  onManageAccess,
  onClose,
  analyticsCategory,
  keepMenuOpenOnManageAccess = false,
}: ShareMenuEntriesProps) {
  const navigate = useNavigate();
  // Runs once when the entries appear, ahead of a click on an entry that opens one of the dialogs.
  useEffect(preparePublishingDialogs, []);
  const { history, latestApproved, listingCanvasId } = publication;
  // True after any submission, even a refused one, and also when the canvas carries a published
  // template id while the history is empty. It is therefore not proof of a current listing: the
  // "View in Marketplace" entry additionally needs a listing id and an approved publication.
  const wasPublished = history.length > 0 || Boolean(canvas.published_template_canvas_id);
  // Spread first into each entry, so a later prop can override it, as the "View in Marketplace"
  // entry does with its analytics category in a popover. In a submenu onClose is undefined.
  const common = { type, onClose, analyticsCategory };
  return (
    <>
      <ShareMenuSection type={type} section="sharing">
        <ShareMenuAction
          {...common}
          icon="IconPeopleGroup2"
          analyticsId="share-agent-existing-dialog"
          keepMenuOpen={keepMenuOpenOnManageAccess}
          onSelect={onManageAccess}
        >
          Manage access
        </ShareMenuAction>
      </ShareMenuSection>
      <MenuSeparator type={type} />
      <ShareMenuSection type={type} section="marketplace">
        {wasPublished && listingCanvasId && latestApproved && (
          <ShareMenuAction
            {...common}
            icon="IconArrowUpRight"
            analyticsId="open-published-agent-template"
            analyticsCategory={type === "popover" ? "share-canvas" : analyticsCategory}
            onSelect={() => void navigate({ to: "/m/$canvasId", params: { canvasId: listingCanvasId } })}
          >
            View in Marketplace
          </ShareMenuAction>
        )}
        <ShareMenuAction
          {...common}
          icon="IconGlobus"
          analyticsId={wasPublished ? "update-agent-template" : "publish-agent-template"}
          keepMenuOpen
          onSelect={publication.openPublishDialog}
        >
          {publishLabel(wasPublished, latestApproved !== null)}
        </ShareMenuAction>
        <ShareMenuAction
          {...common}
          icon="IconHistory"
          analyticsId="agent-template-publication-history"
          keepMenuOpen
          onSelect={publication.openHistoryDialog}
        >
          {"Publication status & history"}
        </ShareMenuAction>
      </ShareMenuSection>
    </>
  );
}

/**
 * No earlier publication gives "Publish"; an earlier one gives "Update" if something was approved
 * and "Republish" if not. For example, one submission in the history and latestApproved null reads
 * "Republish to Marketplace". Without an earlier publication isListed is ignored.
 */
function publishLabel(wasPublished: boolean, isListed: boolean): string {
  if (!wasPublished) return "Publish to Marketplace";
  return isListed ? "Update Marketplace listing" : "Republish to Marketplace";
}

/**
 * Each container has its own separator; the plain one is for the popover.
 */
function MenuSeparator({ type }: { readonly type: ShareMenuType }) {
  if (type === "dropdown") return <DropdownMenuSeparator />;
  return type === "contextMenu" ? <ContextMenuSeparator /> : <Separator className="my-1" />;
}
