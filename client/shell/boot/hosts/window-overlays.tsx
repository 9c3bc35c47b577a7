/*
 * Gathers the hosts for dialogs, toasts and tooltips with the components that work unseen, such as
 * the one that follows others' changes. AppRootHosts loads this module late and draws it once
 * beside the page, so its imports don't hold up the first drawing. None of the hosts gets props
 * from here: what they show reaches them by other ways. A second copy in the same window would,
 * for one, open a second event stream.
 */
import { useEffect } from "react";
import { ActionItemDiffDialog } from "@/client/action-items/diff/action-item-diff-dialog";
import { AgentTriggerDialog } from "@/client/action-items/menus/triggers/agent-trigger-dialog";
import { FollowBusyChats } from "@/client/chat/stream/follow-busy-chats";
import { warmUpMessageEmojiPlugin } from "@/client/core/emojis/use-message-emoji-plugin";
import { TestCallModal } from "@/client/home/tiles/test-call/test-call-modal";
import { Toaster } from "@/client/kit/feedback/toaster";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { EditorTooltipHost } from "@/client/kit/tooltips/editor-tooltip-host";
import { FolderDialogHost } from "@/client/library/folders/dialogs/folder-dialog-host";
import { FeedbackDialogFromUrl } from "@/client/shell/boot/commands/feedback-dialog-from-url";
import { MissionControlLocatorOverlay } from "@/client/shell/boot/commands/mission-control-locator-overlay";
import { ShareDialogHost } from "@/client/things/sharing/dialog/share-dialog-host";
import { ForAllUsersDialogHost } from "@/client/things/sharing/for-all-users/for-all-users-dialog-host";
import { FollowOthersChanges } from "./follow-others-changes";
import { printWholePages } from "./print-whole-pages";

/** What opens over the pages of a window and what goes on behind them. Whatever is asked for earlier waits for it. */
export function WindowOverlays() {
  useEffect(warmUpMessageEmojiPlugin, []);
  // Passed as it is, because the function it answers with is what React calls on unmount to remove
  // the print listeners.
  useEffect(printWholePages, []);
  return (
    <>
      <Toaster />
      <AlertHost />
      <DialogHost />
      <ShareDialogHost />
      <FolderDialogHost />
      <ForAllUsersDialogHost />
      <ActionItemDiffDialog />
      <AgentTriggerDialog />
      <TestCallModal />
      <EditorTooltipHost />
      <FollowBusyChats />
      <FollowOthersChanges />
      <FeedbackDialogFromUrl />
      <MissionControlLocatorOverlay />
    </>
  );
}
