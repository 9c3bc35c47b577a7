/*
 * Renders a picture bare outside the desktop client and wraps it in a context menu inside it.
 * Copying goes through the clipboard hook and saving through the app bridge, and a failure of
 * either ends in an error toast.
 */
import type { ComponentPropsWithRef, ReactElement } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { cn } from "@/client/kit/cn";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";

/**
 * The three omitted props are declared anew: src becomes required, and children narrows to a
 * single element because it has to serve as the trigger of the menu.
 */
interface ChatImageProps extends Omit<ComponentPropsWithRef<"img">, "src" | "alt" | "children"> {
  readonly src: string;
  readonly alt?: string;
  /** The picture in full, where the one shown is smaller. */
  readonly downloadUrl?: string | undefined;
  readonly analyticsCategory: string;
  /** Shown in place of the plain picture. */
  readonly children?: ReactElement;
}

/** A picture of the chat. In the desktop client its context menu copies the address and saves the picture. */
export function ChatImage({
  src,
  alt = "",
  downloadUrl = src,
  analyticsCategory,
  className,
  children,
  ...props
}: ChatImageProps) {
  // Called above the early return, since hooks must run in the same order on every render.
  const [copy] = useCopyToClipboard(undefined, (error) => void showErrorToast(error));
  const isDesktop = isDesktopApp();
  // Given children replace the img entirely, so className and the remaining props then reach no
  // element; src and alt still serve the menu.
  const picture = children ?? (
    <img {...props} src={src} alt={alt} className={cn(isDesktop && "inline h-auto max-w-full", className)} />
  );
  if (!isDesktop) return picture;

  // The alt text doubles as the file name, and the address falls back to src when no downloadUrl
  // is given.
  const download = () =>
    appBridge
      .invoke("download-file", { url: downloadUrl, filename: alt })
      .catch((error: unknown) => void showErrorToast(error));
  return (
    <ContextMenu>
      <ContextMenuTrigger render={picture} />
      <ContextMenuContent>
        <ContextMenuItem
          analyticsId="copy-image-address"
          analyticsCategory={analyticsCategory}
          onClick={() => void copy(src)}
        >
          <Icon name="IconChainLink4" />
          Copy Image Address
        </ContextMenuItem>
        <ContextMenuItem
          analyticsId="download-image"
          analyticsCategory={analyticsCategory}
          onClick={() => void download()}
        >
          <Icon name="IconShareArrowDown" />
          Download
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  );
}
