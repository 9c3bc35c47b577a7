/*
 * Draws the commands that match the query as a listbox and keeps track of the selected one. Focus
 * never moves here: key events come in through the handle in `ref`, which moves the selection or
 * passes the selected command to `command`, as a click on an option does. The selected option is
 * scrolled into view and named on the editor's own element, so that assistive technology can
 * follow it while the caret stays in the text.
 */
import type { Editor } from "@tiptap/core";
import { type Ref, useEffect, useId, useImperativeHandle, useRef, useState } from "react";
import { Surface } from "@/client/editor/menus/surface";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { MENU_LABEL_CLASSES } from "@/client/kit/menus/menu-styles";
import { findSlashCommands, type SlashCommand } from "./slash-command-groups";
import { SuggestionMenuButton } from "./suggestion-menu-button";

export interface SlashCommandMenuHandle {
  /** Tells whether the menu used the key. */
  readonly onKeyDown: (event: KeyboardEvent) => boolean;
}

export interface SlashCommandMenuListProps {
  readonly editor: Editor;
  readonly query: string;
  readonly command: (command: SlashCommand) => void;
  readonly ref?: Ref<SlashCommandMenuHandle>;
}

/** The blocks that "/" offers. The caret stays in the text: the editor hands the keys on. */
export function SlashCommandMenuList({ editor, query, command, ref }: SlashCommandMenuListProps) {
  const id = useId();
  const surfaceRef = useRef<HTMLDivElement>(null);
  const [selection, setSelection] = useState({ query, index: 0 });
  const groups = findSlashCommands(query, editor);
  const commands = groups.flatMap((group) => group.commands);
  // The index counts only for the query it was chosen under. Once "/" has become "/t", the first
  // match is selected in the same render, without an effect that resets the state.
  const index = selection.query === query ? selection.index : 0;
  const selected = commands[index];

  // No dependency list: the handle is renewed with each render, so a key acts on the current
  // `selected` and `index`.
  useImperativeHandle(ref, () => ({
    onKeyDown({ key }) {
      // Without a match the key stays with the editor, and the modulo below never divides by zero.
      if (!selected) return false;
      if (key === "Enter") {
        command(selected);
        return true;
      }
      const step = key === "ArrowDown" ? 1 : key === "ArrowUp" ? -1 : 0;
      if (step !== 0) {
        // Adding the length wraps upwards too: with 12 commands, up from 0 gives (0 - 1 + 12) % 12
        // = 11, and down from 11 gives 0.
        setSelection({ query, index: (index + step + commands.length) % commands.length });
      }
      return step !== 0;
    },
  }));

  const optionId = (name: string) => `${id}-${name}`;
  const selectedId = selected && optionId(selected.name);

  useEffect(() => {
    const surface = surfaceRef.current;
    const option = selectedId ? document.getElementById(selectedId) : null;
    if (!surface || !option) return;
    // A line above the selected one stays in sight.
    surface.scrollTop = option.offsetTop - option.offsetHeight;
    const text = editor.view.dom;
    text.setAttribute("aria-activedescendant", option.id);
    // Runs before the next option is named and when the list goes away, so the text never points
    // to an option that is gone.
    return () => text.removeAttribute("aria-activedescendant");
  }, [editor, selectedId]);

  // Stands below the hooks, which React needs to run in the same order in each render.
  if (!selected) return null;
  return (
    <Surface
      ref={surfaceRef}
      role="listbox"
      aria-label="Blocks"
      className="relative flex max-h-[min(80vh,24rem)] w-60 max-w-full flex-col overflow-y-auto overscroll-contain p-1"
    >
      {groups.map((group, place) => (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset can't stand in a list of options.
        <div key={group.name} role="group" aria-label={group.title} className={cn(place > 0 && "mt-2")}>
          <div aria-hidden className={cn(MENU_LABEL_CLASSES, "text-xxs uppercase tracking-wide")}>
            {group.title}
          </div>
          {group.commands.map((entry) => (
            <SuggestionMenuButton
              key={entry.name}
              id={optionId(entry.name)}
              isActive={entry === selected}
              analyticsId={`slash-command-${entry.name}`}
              analyticsCategory="canvas-editor"
              onClick={() => command(entry)}
            >
              <Icon name={entry.iconName} />
              {entry.label}
            </SuggestionMenuButton>
          ))}
        </div>
      ))}
    </Surface>
  );
}
