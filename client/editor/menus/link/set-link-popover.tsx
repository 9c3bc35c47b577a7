/*
 * Opens a form below the toolbar that turns the selected text into a link. The caller owns the
 * open state and the command: a submitted address goes to onSetLink, where true closes the popover
 * and false leaves it open for another try. While the form is there, the selected text stays
 * marked although the field has the focus.
 */
import type { Editor } from "@tiptap/core";
import { useRef } from "react";
import { Toolbar } from "@/client/editor/menus/toolbar";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { looksLikeAddress } from "./link-address";
import { LinkEditPanel, type LinkEditPanelProps } from "./link-edit-panel";
import { useSelectionMark } from "./use-selection-mark";

interface SetLinkFormProps {
  readonly editor: Editor;
  readonly onSetLink: LinkEditPanelProps["onSetLink"];
}

export interface SetLinkPopoverProps extends SetLinkFormProps {
  readonly isOpen: boolean;
  readonly onOpenChange: (isOpen: boolean) => void;
}

/** The button that links the selected text, with the form that asks where to. */
export function SetLinkPopover({ editor, onSetLink, isOpen, onOpenChange }: SetLinkPopoverProps) {
  // The starting point for finding the anchor: closest climbs from the button to the toolbar
  // around it.
  const button = useRef<HTMLElement>(null);
  return (
    <Popover open={isOpen} onOpenChange={(next) => onOpenChange(next)}>
      <PopoverTrigger
        analyticsId="set-link-menu"
        analyticsCategory="canvas-editor"
        render={
          <Toolbar.Button
            ref={button}
            tooltip={isOpen ? "" : "Set Link"}
            aria-label="Set Link"
            tooltipShortcut={["Mod", "K"]}
            className="h-6 w-full min-w-0"
          >
            <Icon name="IconChainLink4" size={12} />
          </Toolbar.Button>
        }
      />
      <PopoverContent
        unstyled
        aria-label="Set Link"
        // Below the whole menu, which stays in sight.
        anchor={() => button.current?.closest("[role=toolbar]") ?? null}
        align="start"
        finalFocus={() => editor.view.dom}
        sideOffset={8}
        className="outline-none"
      >
        <SetLinkForm
          editor={editor}
          onSetLink={(address) => {
            const isSet = onSetLink(address);
            if (isSet) onOpenChange(false);
            return isSet;
          }}
        />
      </PopoverContent>
    </Popover>
  );
}

/**
 * A component of its own, so that the mark lasts as long as the form is mounted and not as long as
 * the button.
 */
function SetLinkForm({ editor, onSetLink }: SetLinkFormProps) {
  useSelectionMark(editor);
  return <LinkEditPanel initialUrl={addressInSelection(editor)} onSetLink={onSetLink} />;
}

/**
 * With "notes.md" selected the form starts with that address; ordinary words leave it without one.
 * No block separator is given, so "ab" and "cd" from two paragraphs are read as "abcd".
 */
function addressInSelection({ state: { doc, selection } }: Editor): string | undefined {
  const text = doc.textBetween(selection.from, selection.to);
  return looksLikeAddress(text) ? text : undefined;
}
