/*
 * Draws a submenu whose trigger names the current block type and whose items turn the selection
 * into a paragraph or a heading. It keeps no state: the flags come from textMenuState and the
 * handlers from textMenuCommands, both handed in as props. One table of levels feeds the search
 * for the trigger's label as well as the list of items, so the two agree.
 */
import { Menu } from "@/client/editor/menus/menu";
import { MenuItem } from "@/client/editor/menus/menu-item";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import type { HeadingLevel, TextMenuCommands } from "./text-menu-commands";
import type { TextMenuState } from "./text-menu-state";

/**
 * Expands to the keys isHeading1 to isHeading6, so the Pick below stops compiling if TextMenuState
 * loses one of them.
 */
type HeadingFlag = `isHeading${HeadingLevel}`;

export type BlockTypeMenuProps = Pick<TextMenuState, HeadingFlag | "isParagraph"> &
  Pick<TextMenuCommands, "onSetHeading" | "onSetParagraph">;

const HEADINGS: readonly { readonly level: HeadingLevel; readonly icon: IconName }[] = [
  { level: 1, icon: "IconH1" },
  { level: 2, icon: "IconH2" },
  { level: 3, icon: "IconH3" },
  { level: 4, icon: "IconHeadline" },
  { level: 5, icon: "IconHeadline" },
  { level: 6, icon: "IconHeadline" },
];

/** Shows what the selected block is, and makes it a paragraph or a heading. */
export function BlockTypeMenu({ onSetHeading, onSetParagraph, isParagraph, ...state }: BlockTypeMenuProps) {
  // The first level whose flag is set wins: isHeading2 gives "Heading 2" with IconH2. With no
  // heading flag set, the trigger falls back to "Paragraph" without asking isParagraph.
  const current = HEADINGS.find(({ level }) => state[`isHeading${level}`]);
  return (
    <Menu
      side="right"
      align="start"
      triggerClassName="h-6 w-full justify-start px-1.5"
      analyticsId="block-type"
      trigger={
        <>
          <Icon name={current?.icon ?? "IconParagraph"} />
          {current ? `Heading ${current.level}` : "Paragraph"}
          <Icon name="IconChevronRightSmall" size={12} className="ml-auto" />
        </>
      }
    >
      <MenuItem
        label="Paragraph"
        icon="IconParagraph"
        isActive={isParagraph}
        analyticsId="set-paragraph"
        onClick={onSetParagraph}
      />
      {HEADINGS.map(({ level, icon }) => (
        <MenuItem
          key={level}
          label={`Heading ${level}`}
          icon={icon}
          isActive={state[`isHeading${level}`]}
          analyticsId={`set-heading-${level}`}
          onClick={() => onSetHeading(level)}
        />
      ))}
    </Menu>
  );
}
