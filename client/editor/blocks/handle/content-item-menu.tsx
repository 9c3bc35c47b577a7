/*
 * Draws a plus and a menu into the element of the block handle, which lives outside React and is
 * moved by the editor's drag plugin. Both controls work on the block beside which the handle
 * stands at the moment of the click. While the menu is open the handle is locked, so that the way
 * of the pointer to an item doesn't take it to another block.
 */
import type { Editor } from "@tiptap/core";
import { useEditorState } from "@tiptap/react";
import { useState } from "react";
import { createPortal } from "react-dom";
import type { PlacedNode } from "@/client/editor/extensions/followed-node";
import { EditorButton } from "@/client/editor/menus/editor-button";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from "@/client/kit/menus/dropdown-menu-items";
import {
  addBlock,
  copyNodeToClipboard,
  deleteNode,
  duplicateNode,
  resetTextFormatting,
} from "./block-actions";
import type { BlockHandle } from "./block-handle";

/**
 * The position must fit the editor's present state, because the actions look it up in that
 * document.
 */
type BlockAction = (editor: Editor, block: PlacedNode) => void;

/**
 * The ids serve as React keys and as names for analytics. Delete isn't listed here, since it
 * stands behind a separator and looks different.
 */
const ITEMS: readonly { id: string; label: string; icon: IconName; run: BlockAction }[] = [
  {
    id: "reset-text-formatting",
    label: "Clear formatting",
    icon: "IconRemoveTextStyle",
    run: resetTextFormatting,
  },
  {
    id: "copy-node-to-clipboard",
    label: "Copy to clipboard",
    icon: "IconClipboard",
    run: copyNodeToClipboard,
  },
  { id: "duplicate-node", label: "Duplicate", icon: "IconSquareBehindSquare2", run: duplicateNode },
];

/** The controls on the handle beside a block: a new block, and what can be done with this one. */
export function ContentItemMenu({ editor }: { readonly editor: Editor }) {
  // Subscribed to, not just read: a plain read wouldn't draw the component anew when the editor
  // becomes read-only.
  const isEditable = useEditorState({ editor, selector: (current) => current.editor.isEditable });
  // Undefined in an editor that was made without the handle's extension.
  const handle = editor.storage.blockHandle?.handle;
  if (!handle || !isEditable) return null;
  return createPortal(<Controls editor={editor} handle={handle} />, handle.element);
}

function Controls({ editor, handle }: { readonly editor: Editor; readonly handle: BlockHandle }) {
  const [isOpen, setIsOpen] = useState(false);
  // Opening and closing both pass through here, so the lock keeps step with the menu. Unlocking
  // also sends the handle to the last block it missed meanwhile.
  const open = (next: boolean) => {
    setIsOpen(next);
    handle.lock(editor, next);
  };
  const run = (action: BlockAction) => () => {
    // Asked for at the click and not when drawn: others may have moved the block since. Null means
    // that they have removed it, and then nothing happens.
    const { block } = handle;
    if (block) action(editor, block);
  };
  // The trigger opens by itself only at clicks with a `detail` above 0, those of a pointer. A
  // click made by the keyboard has 0 and is left to the menu component; toggling here too could
  // undo it.
  return (
    <div className="flex items-center pr-1">
      <EditorButton
        variant="ghost"
        buttonSize="iconSmall"
        // Beside the text of a narrow window is room for one control.
        className="max-sm:hidden"
        aria-label="Add a block"
        analyticsId="add-block"
        analyticsCategory="content-item-menu"
        onClick={run(addBlock)}
      >
        <Icon name="IconPlusSmall" size={16} />
      </EditorButton>
      <DropdownMenu open={isOpen} onOpenChange={open}>
        <DropdownMenuTrigger
          variant="ghost"
          size="xs"
          aria-label="Block menu"
          className="px-1 text-muted-foreground"
          // A press may begin a drag: only a whole click opens the menu.
          onMouseDown={(event) => event.preventBaseUIHandler()}
          onClick={({ detail }) => detail > 0 && open(!isOpen)}
          analyticsId="open-content-item-menu"
          analyticsCategory="content-item-menu"
        >
          <Icon name="IconDotGrid2x3" size={12} />
        </DropdownMenuTrigger>
        <DropdownMenuContent
          align="start"
          className="w-56"
          // The handle may be gone by then. Who goes on, or takes it back, does so in the text.
          finalFocus={() => editor.view.dom}
        >
          <DropdownMenuGroup>
            {ITEMS.map(({ id, label, icon, run: action }) => (
              <DropdownMenuItem
                key={id}
                analyticsId={id}
                analyticsCategory="content-item-menu"
                onClick={run(action)}
              >
                <Icon name={icon} />
                {label}
              </DropdownMenuItem>
            ))}
            <DropdownMenuSeparator />
            <DropdownMenuItem
              variant="danger"
              analyticsId="delete-node"
              analyticsCategory="content-item-menu"
              onClick={run(deleteNode)}
            >
              <Icon name="IconTrashCan" />
              Delete
            </DropdownMenuItem>
          </DropdownMenuGroup>
        </DropdownMenuContent>
      </DropdownMenu>
    </div>
  );
}
