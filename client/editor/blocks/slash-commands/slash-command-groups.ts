/*
 * Holds the table of commands for the slash menu and the search through it. A query is compared
 * with labels and aliases, then commands that don't suit the place of the selection are left out.
 * What is found keeps the order of the table and stays in its group. Running a command is left to
 * the caller, who passes a chain to its action.
 */
import type { ChainedCommands, Editor } from "@tiptap/core";
import { DIAGRAM_LANGUAGE } from "@/client/editor/blocks/code/diagram-language";
import type { IconName } from "@/client/kit/icons/registry";

export interface SlashCommand {
  /**
   * Identifies the command and is not searched: "numberedlist" finds nothing, while "numbered
   * list" matches the label.
   */
  readonly name: string;
  /**
   * Any part of it matches, whatever the case, so a short query can find several commands.
   */
  readonly label: string;
  readonly iconName: IconName;
  /**
   * Not searched either: "divider" does not find the horizontal rule.
   */
  readonly description: string;
  /** Other names; a query has to be one of them as a whole. */
  readonly aliases?: readonly string[];
  /**
   * Asked anew at each search, and just for commands that the query has matched. Without it a
   * command is shown everywhere.
   */
  readonly shouldBeHidden?: (editor: Editor) => boolean;
  /**
   * Adds its steps to the chain and returns it without running it, so nothing changes until the
   * caller calls run.
   */
  readonly action: (chain: ChainedCommands) => ChainedCommands;
}

export interface SlashCommandGroup {
  readonly name: string;
  readonly title: string;
  readonly commands: readonly SlashCommand[];
}

/** Columns are too narrow for wide blocks. */
const isInColumns = (editor: Editor) => editor.isActive("columns");

/** The commands of the menu that "/" opens, in their order. */
export const slashCommandGroups: readonly SlashCommandGroup[] = [
  {
    name: "format",
    title: "Format",
    commands: [
      {
        name: "heading1",
        label: "Heading 1",
        iconName: "IconH1",
        description: "High priority section title",
        aliases: ["h1"],
        // Sets the level rather than toggling it, so choosing it again on such a heading leaves
        // the heading as it is.
        action: (chain) => chain.setHeading({ level: 1 }),
      },
      {
        name: "heading2",
        label: "Heading 2",
        iconName: "IconH2",
        description: "Medium priority section title",
        aliases: ["h2"],
        action: (chain) => chain.setHeading({ level: 2 }),
      },
      {
        name: "heading3",
        label: "Heading 3",
        iconName: "IconH3",
        description: "Low priority section title",
        aliases: ["h3"],
        action: (chain) => chain.setHeading({ level: 3 }),
      },
      {
        name: "bulletList",
        label: "Bullet List",
        iconName: "IconBulletList",
        description: "Unordered list of items",
        aliases: ["ul"],
        // A toggle, unlike the headings: on a bullet list it takes the list away again.
        action: (chain) => chain.toggleBulletList(),
      },
      {
        name: "numberedList",
        label: "Numbered List",
        iconName: "IconNumberedList",
        description: "Ordered list of items",
        aliases: ["ol"],
        action: (chain) => chain.toggleOrderedList(),
      },
      {
        name: "taskList",
        label: "Task List",
        iconName: "IconPlanning",
        description: "Task list with todo items",
        aliases: ["todo"],
        action: (chain) => chain.toggleTaskList(),
      },
      {
        name: "toggleList",
        label: "Toggle List",
        iconName: "IconBulletList",
        description: "Toggles can show and hide content",
        aliases: ["toggle"],
        // Closed, it would hide what it was put around.
        action: (chain) => chain.setDetails().updateAttributes("details", { open: true }),
      },
      {
        name: "blockquote",
        label: "Blockquote",
        iconName: "IconOpenQuote2",
        description: "Element for quoting",
        // Changes nothing where a selected block is more than text, such as a list.
        action: (chain) => chain.setBlockquote(),
      },
      {
        name: "codeBlock",
        label: "Code Block",
        iconName: "IconCodeBrackets",
        description: "Code block with syntax highlighting",
        shouldBeHidden: isInColumns,
        action: (chain) => chain.setCodeBlock(),
      },
    ],
  },
  {
    name: "insert",
    title: "Insert",
    commands: [
      {
        name: "table",
        label: "Table",
        iconName: "IconTable",
        description: "Insert a table",
        shouldBeHidden: isInColumns,
        action: (chain) => chain.insertTable({ rows: 3, cols: 3, withHeaderRow: false }),
      },
      {
        name: "mermaidDiagram",
        label: "Mermaid Diagram",
        iconName: "IconForkSimple",
        description: "Insert a mermaid diagram",
        aliases: ["mermaid", "diagram", "flowchart"],
        shouldBeHidden: isInColumns,
        // A diagram is a code block told apart by its language, so it is hidden in columns just as
        // the code block is.
        action: (chain) => chain.setCodeBlock({ language: DIAGRAM_LANGUAGE }),
      },
      {
        name: "horizontalRule",
        label: "Horizontal Rule",
        iconName: "IconMinusLarge",
        description: "Insert a horizontal divider",
        aliases: ["hr"],
        action: (chain) => chain.setHorizontalRule(),
      },
    ],
  },
];

/** The commands that a query finds, in their groups. */
export function findSlashCommands(query: string, editor: Editor): SlashCommandGroup[] {
  // Aliases are compared as they are written, so they must be in lower case to be found. An empty
  // query is part of every label and finds all commands that aren't hidden.
  const text = query.trim().toLowerCase();
  // Groups are copied with their own filtered commands, which leaves the table whole for the next
  // query. A group with no command left is dropped, so its title doesn't stand alone.
  return slashCommandGroups
    .map((group) => ({
      ...group,
      commands: group.commands.filter(
        ({ label, aliases, shouldBeHidden }) =>
          (label.toLowerCase().includes(text) || aliases?.includes(text)) && !shouldBeHidden?.(editor),
      ),
    }))
    .filter(({ commands }) => commands.length > 0);
}
