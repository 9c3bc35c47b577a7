/*
 * Draws the menu of a picture and carries out its items. Copying takes the address that the
 * document holds, while downloading takes the one the page has loaded. Removing and closing are
 * left to the caller through callbacks. The first button gets the focus when the panel appears, so
 * the keyboard works at once.
 */
import { useEffect, useRef } from "react";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { moveFocusInMenu } from "@/client/editor/menus/move-focus";
import { Surface } from "@/client/editor/menus/surface";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { saveImage } from "./save-image";

interface ImageContextMenuPanelProps {
  /** The picture's address in the document. */
  readonly src: string;
  /** The address from which the page has loaded the picture. */
  readonly shownAddress: string;
  /**
   * Without it the menu has no item for removing.
   */
  readonly isEditable: boolean;
  readonly onRemove: () => void;
  readonly onClose: () => void;
}

export function ImageContextMenuPanel({
  src,
  shownAddress,
  isEditable,
  onRemove,
  onClose,
}: ImageContextMenuPanelProps) {
  const panel = useRef<HTMLDivElement>(null);
  const [copy] = useCopyToClipboard();

  useEffect(() => {
    // Its place is known with the next frame; until then the focus would scroll the page.
    panel.current?.querySelector("button")?.focus({ preventScroll: true });
  }, []);

  // Closes without waiting for the clipboard. A failure is told in a toast, which doesn't need the
  // panel.
  const copyAddress = async () => {
    onClose();
    if (!(await copy(src))) showErrorToast("Failed to copy to clipboard");
  };
  return (
    <Surface
      ref={panel}
      role="menu"
      aria-label="Image"
      className="flex min-w-32 flex-col p-1"
      onKeyDown={(event) => {
        // Tab closes like Escape, so the focus doesn't wander out of an open menu. Other keys go
        // to the shared menu movement.
        if (event.key === "Escape" || event.key === "Tab") {
          event.preventDefault();
          onClose();
        } else moveFocusInMenu(event);
      }}
    >
      <Item icon="IconChainLink4" analyticsId="copy-image-address" onClick={copyAddress}>
        Copy Image Address
      </Item>
      <Item
        icon="IconShareArrowDown"
        analyticsId="download-image"
        onClick={() => {
          onClose();
          void saveImage(shownAddress);
        }}
      >
        Download
      </Item>
      {isEditable && (
        <Item
          variant="destructiveSubtle"
          icon="IconTrashCan"
          analyticsId="remove-image"
          onClick={() => {
            // Removal comes before closing, because closing ends the following of the picture by
            // which its place is found.
            onRemove();
            onClose();
          }}
        >
          Remove
        </Item>
      )}
    </Surface>
  );
}

/**
 * What stands behind `props` can't be changed by an item: the class and the analytics category.
 * Variant and size can, as the item for removing does with its variant.
 */
function Item({ icon, children, ...props }: ButtonProps & { readonly icon: IconName }) {
  return (
    <Button
      role="menuitem"
      variant="ghost"
      size="xs"
      {...props}
      className="h-7 w-full justify-start px-2 font-normal text-sm"
      analyticsCategory="canvas-editor"
    >
      <Icon name={icon} size={14} />
      {children}
    </Button>
  );
}
