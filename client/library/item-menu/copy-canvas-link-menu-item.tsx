/*
 * Offers a menu entry that copies a canvas's share link and reports success or failure in a toast.
 */
import type { Canvas } from "@/api/types";
import { copyCanvasShareLink } from "@/client/core/canvas/copy-canvas";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface CopyCanvasLinkMenuItemProps {
  readonly canvas: Canvas;
  readonly type: ItemMenuType;
}

export function CopyCanvasLinkMenuItem({ canvas, type }: CopyCanvasLinkMenuItemProps) {
  // Both handlers go to one `then`, so the error handler answers for the copying alone and not for
  // a failure in the success toast. As a rejected copy is handled here, the click can discard the
  // promise.
  const copyLink = () =>
    copyCanvasShareLink(canvas).then(
      () => toastInfo("Link copied"),
      (error) => showErrorToast(error, "The link could not be copied"),
    );
  return (
    <ItemMenuItem
      type={type}
      analyticsId="copy-memo-link"
      analyticsCategory={type === "dropdown" ? "memo-item-dropdown" : "memo-item-context-menu"}
      onClick={() => void copyLink()}
    >
      <Icon name="IconChainLink4" />
      Copy link
    </ItemMenuItem>
  );
}
