/*
 * Builds the rows of a canvas's menu once for both the dropdown and the context menu, with the
 * type passed down to every row. Which rows appear depends on the canvas and on which callbacks
 * were given. Sharing and new chats have their own components here, because they need hooks of
 * their own. Their rows, like the History row, go through CanvasTopBarMenuItem, which reports them
 * under one analytics category.
 */
import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { CanvasShareMenuItems } from "@/client/canvas/document/canvas-share-menu-items";
import { hasPanelDocumentActions } from "@/client/canvas/document/panel-document-actions";
import { useCreateChat } from "@/client/chat/panel/frame/use-create-chat";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { isDesktopApp } from "@/client/core/device/device";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { Icon } from "@/client/kit/icons/icon";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import {
  ItemMenuItem,
  ItemMenuSeparator,
  type ItemMenuType,
} from "@/client/library/item-menu/item-menu-item";
import { ItemMenuSub } from "@/client/library/item-menu/item-menu-sub";
import { OpenInDesktopAppMenuItem } from "@/client/library/item-menu/open-in-desktop-app-menu-item";
import { ShareSubmenu } from "@/client/library/item-menu/share/share-menu-entries";
import { useShareSettings } from "@/client/library/item-menu/share/use-share-settings";
import { canPublishAgentTemplate } from "@/client/things/publication/can-publish-agent-template";

interface CanvasTopBarMenuProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
  /** Shows the chats where the text has taken their place: a new chat is begun to write in it. */
  readonly onRestoreChat?: (() => void) | undefined;
  /** Given while the text, over which its history is offered too, is out of sight. */
  readonly onToggleVersionHistory?: (() => void) | undefined;
  /** Given where there is a chat in view. */
  readonly onOpenChatUsage?: (() => void) | undefined;
}

/** The rows of an open canvas's menu. */
export function CanvasTopBarMenu({
  canvas,
  type,
  onRestoreChat,
  onToggleVersionHistory,
  onOpenChatUsage,
}: CanvasTopBarMenuProps) {
  // An automation with the id "x1" gets "/a/x1", any other canvas "/m/x1". Encoding keeps a slash
  // or question mark in an id from changing the path.
  const path = `/${isAutomationCanvasType(canvas) ? "a" : "m"}/${encodeURIComponent(canvas.id)}`;
  const hasChats = canvas.type === "detailed" && canvas.canvas_type !== "skill";
  // NewChatItems and ShareItem bring their own separator after them, so leaving one out doesn't
  // leave two lines in a row. The shared rows at the end hide their share entry because ShareItem
  // already offers it.
  return (
    <>
      <OpenInDesktopAppMenuItem path={path} type={type} />
      {!isDesktopApp() && <ItemMenuSeparator type={type} />}
      <CanvasShareMenuItems canvas={canvas} type={type} showExport={!hasPanelDocumentActions(canvas)} />
      <ItemMenuSeparator type={type} />
      {hasChats && <NewChatItems canvasId={canvas.id} type={type} onRestoreChat={onRestoreChat} />}
      {onToggleVersionHistory && (
        <CanvasTopBarMenuItem
          type={type}
          analyticsId="open-version-history"
          onSelect={onToggleVersionHistory}
        >
          <Icon name="IconHistory" />
          History
        </CanvasTopBarMenuItem>
      )}
      {canvas.type === "detailed" && <ShareItem canvas={canvas} type={type} />}
      <CanvasItemMenuItems
        canvas={canvas}
        type={type}
        hideOpenElsewhere
        hideCopyLink
        hideShare
        onOpenChatUsage={onOpenChatUsage}
      />
    </>
  );
}

function ShareItem({ canvas, type }: Pick<CanvasTopBarMenuProps, "canvas" | "type">) {
  // Sharing just sets this open state. The settings themselves are not drawn by the menu.
  const { setIsOpen } = useShareSettings();
  const { features } = useFeaturesConfig();
  const share = () => setIsOpen(true);
  // The submenu needs both the feature switch and a canvas that can be published as a template.
  // Otherwise a single row opens the share settings, which the submenu reaches through
  // onShareAgent.
  return (
    <>
      {features.agent_templates && canPublishAgentTemplate(canvas) ? (
        <ShareSubmenu
          canvas={canvas}
          type={type}
          onShareAgent={share}
          analyticsCategory="canvas-topbar-menu"
          keepMenuOpenOnShare={false}
        />
      ) : (
        <CanvasTopBarMenuItem type={type} analyticsId="share-canvas" onSelect={share}>
          <Icon name="IconPeopleAdd" />
          Share
        </CanvasTopBarMenuItem>
      )}
      <ItemMenuSeparator type={type} />
    </>
  );
}

interface NewChatItemsProps extends Pick<CanvasTopBarMenuProps, "type" | "onRestoreChat"> {
  readonly canvasId: string;
}

function NewChatItems({ canvasId, type, onRestoreChat }: NewChatItemsProps) {
  const { createPrivateChat, createSharedChat } = useCreateChat(canvasId);
  // Takes the way to create a chat and returns the handler for a row, so begin(createPrivateChat)
  // creates nothing until the row is selected.
  const begin = (create: () => Promise<unknown>) => () => {
    // The chats are brought back before the new one is created, without waiting for the creation.
    // Where they are in view already, no callback is given and this step falls away.
    onRestoreChat?.();
    void create();
  };
  return (
    <>
      <ItemMenuSub type={type} icon="IconBubbleText" label="New chat">
        <CanvasTopBarMenuItem type={type} analyticsId="add-private-chat" onSelect={begin(createPrivateChat)}>
          <Icon name="IconLock" />
          Private chat
        </CanvasTopBarMenuItem>
        <CanvasTopBarMenuItem type={type} analyticsId="add-shared-chat" onSelect={begin(createSharedChat)}>
          <Icon name="IconPeopleGroup2" />
          Shared chat
        </CanvasTopBarMenuItem>
      </ItemMenuSub>
      <ItemMenuSeparator type={type} />
    </>
  );
}

/**
 * Has no analytics category, since the component sets the same one for all its rows.
 */
interface CanvasTopBarMenuItemProps {
  readonly type: ItemMenuType;
  readonly analyticsId: string;
  readonly onSelect: () => void;
  readonly children: ReactNode;
}

/**
 * Renames onSelect to the onClick that ItemMenuItem takes and passes the rest through. The type
 * must be that of the surrounding menu.
 */
export function CanvasTopBarMenuItem({ onSelect, ...props }: CanvasTopBarMenuItemProps) {
  return <ItemMenuItem {...props} analyticsCategory="canvas-topbar-menu" onClick={onSelect} />;
}
