import { type KeyboardEvent, type ReactElement, type Ref, useLayoutEffect } from "react";
import type { ComposerAutocomplete } from "@/client/chat/composer/field/composer-input";
import { ComposerMenuPopover } from "./composer-menu-popover";
import { type ComposerMenuOptions, useComposerMenu } from "./use-composer-menu";

/** Hands a menu what happens in its composer. It stays the same object while the menu changes with every key. */
export class ComposerMenuControls implements ComposerAutocomplete {
  #menu: ReturnType<typeof useComposerMenu> | undefined;

  readonly updateMatch = (): void => this.#menu?.updateMatch();
  readonly handleKeyDown = (event: KeyboardEvent): boolean => this.#menu?.handleKeyDown(event) ?? false;
  readonly toggleButtonMenu = (): void => this.#menu?.toggleButtonMenu();

  follow(menu: ReturnType<typeof useComposerMenu>): void {
    this.#menu = menu;
  }
}

interface ComposerMenuHostProps extends ComposerMenuOptions {
  readonly controls: ComposerMenuControls;
  /** The box of the composer. It isn't drawn again while the menu changes. */
  readonly children: ReactElement<{ ref?: Ref<Element> }>;
}

/** The menu of a composer beside which there is much to draw. */
export function ComposerMenuHost({ controls, children, ...options }: ComposerMenuHostProps) {
  const menu = useComposerMenu(options);
  const { listId, optionId } = menu;
  const { editorRef } = options;
  useLayoutEffect(() => {
    controls.follow(menu);
  });
  useLayoutEffect(() => {
    const input = editorRef.current;
    if (!input) return;
    const attributes = { "aria-controls": listId, "aria-activedescendant": optionId };
    for (const [name, value] of Object.entries(attributes)) {
      if (value) input.setAttribute(name, value);
      else input.removeAttribute(name);
    }
  }, [editorRef, listId, optionId]);
  return (
    <ComposerMenuPopover
      {...menu}
      actions={menu.filteredActions}
      onSelect={menu.selectAction}
      onOutsidePress={menu.closeButtonMenu}
    >
      {children}
    </ComposerMenuPopover>
  );
}
