/*
 * Builds the dropdown menu on a template's card and decides who gets which entries. The rights are
 * worked out first: owners can open the source and delete, while admins and the template's creator
 * can remove the listing. Somebody with neither right gets no menu. The unpublish hook hands over
 * both the function that the danger entry calls and the dialog itself, which is rendered beside
 * the menu and not within it.
 */
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { DeleteCanvasMenuItem } from "@/client/library/item-menu/delete-canvas-menu-item";
import { TEMPLATES_CATEGORY } from "@/client/things/publication/install/templates-category";
import { useMarketplacePublishing } from "@/client/things/publication/use-marketplace-publishing";
import { templateName } from "./template-look";

/** What admins, and whoever offers a template, can do with its listing. Nothing for the others. */
export function MarketplaceTemplateMenu({ template }: { readonly template: Canvas }) {
  // The hooks stand above the early return below, because React needs the same hooks in the same
  // order on every render, also when no menu is shown.
  const { user } = useSession();
  // Entries open dialogs of their own, which go on after the menu has closed.
  const [wasOpened, setWasOpened] = useState(false);
  const { openUnpublishDialog, unpublishDialog } = useMarketplacePublishing(template, {
    enabled: false,
    navigateAfterUnpublish: false,
  });
  // Owning the canvas and having created it are checked apart: the source link and deletion hang
  // on this level, removal from the Marketplace on the line below. Somebody may have one right
  // without the other.
  const isOwner = template.current_permission_level === "owner";
  // The null check matters: with nobody signed in and a template without a creator, both ids would
  // be undefined, and undefined === undefined would grant the right.
  const canUnpublish = isOrgAdmin(user) || (user !== null && template.creator?.id === user?.id);
  if (!isOwner && !canUnpublish) return null;

  // The source id can be missing, and an owner then gets no entry for the source automation.
  const { id, listing_source_canvas_id: sourceId } = template;
  const name = templateName(template);
  return (
    <>
      <DropdownMenu onOpenChange={() => setWasOpened(true)}>
        <DropdownMenuTrigger
          size="iconXs"
          aria-label={`Manage ${name}`}
          analyticsId="agent-template-card-menu"
          analyticsCategory={TEMPLATES_CATEGORY}
          className="-mr-1 self-center"
        >
          <Icon name="IconDotGrid1x3Horizontal" />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end" keepMounted={wasOpened}>
          <DropdownMenuItem
            analyticsId="open-agent-template-to-view-link"
            analyticsCategory={TEMPLATES_CATEGORY}
            render={
              <AppLink unstyled to="/m/$canvasId" params={{ canvasId: id }} data-tab-title={name}>
                <Icon name="IconArrowUpRight" />
                View in Marketplace
              </AppLink>
            }
          />
          {isOwner && sourceId && (
            <DropdownMenuItem
              analyticsId="open-agent-template-source"
              analyticsCategory={TEMPLATES_CATEGORY}
              render={
                <AppLink unstyled to="/agents/$agentId" params={{ agentId: sourceId }}>
                  <Icon name="IconPlayCircle" />
                  View source automation
                </AppLink>
              }
            />
          )}
          <DropdownMenuSeparator />
          {canUnpublish && (
            <DropdownMenuItem
              variant="danger"
              analyticsId="remove-agent-template-from-marketplace"
              analyticsCategory={TEMPLATES_CATEGORY}
              onClick={openUnpublishDialog}
            >
              <Icon name="IconCloudOff" />
              Remove from Marketplace
            </DropdownMenuItem>
          )}
          {isOwner && <DeleteCanvasMenuItem canvas={template} type="dropdown" />}
        </DropdownMenuContent>
      </DropdownMenu>
      {unpublishDialog}
    </>
  );
}
