/** Elements end with `[id=… help="…" actions=[…]]`, or with a part of it. Another bracket never stands in an id. */
const WITH_ACTIONS =
  / \[(?:id=(?<id>[^[\]"]+?) )?(?:help="(?<help>(?:[^"\\]|\\.)*)" )?actions=\[(?<actions>[^[\]]*)\]\]$/;
const WITHOUT_ACTIONS = / \[(?=id=|help=)(?:id=(?<id>[^[\]"]+?))?(?: ?help="(?<help>(?:[^"\\]|\\.)*)")?\]$/;

/** What a click can invoke. It can show a menu anywhere, so that isn't said of each element. */
const CLICK_ACTIONS: ReadonlySet<string> = new Set(["press"]);

const MENU_BAR = /^(?<indent> *)- menu bar$/;
/** Blanks from one level to the next. */
const LEVEL = 2;

/** A window's state as the assistant reads it: without what it has no use for. */
export function compactAccessibilityTree(
  text: string,
  { collapseMenuBar }: { readonly collapseMenuBar: boolean },
): string {
  const lines = text
    .split("\n")
    .map((line) => [WITH_ACTIONS, WITHOUT_ACTIONS].reduce(shortenAnnotation, line));
  return (collapseMenuBar ? foldMenuBars(lines) : lines).join("\n");
}

function shortenAnnotation(line: string, pattern: RegExp): string {
  const match = pattern.exec(line);
  if (!match) return line;
  const before = line.slice(0, match.index);
  const { id, help, actions = "" } = match.groups ?? {};
  const usable = actions.split(",").flatMap((action) => {
    const name = action.trim();
    return CLICK_ACTIONS.has(name) ? name : [];
  });
  const parts = [
    // Its label or its value names the element already.
    id && !/["(]/.test(before) && `id=${id}`,
    help && `help="${help}"`,
    usable.length > 0 && `actions=[${usable.join(",")}]`,
  ].filter(Boolean);
  return parts.length > 0 ? `${before} [${parts.join(" ")}]` : before;
}

/** Leaves the menus' names and counts what is in them: it would fill most of the text. */
function foldMenuBars(lines: readonly string[]): string[] {
  const folded: string[] = [];
  let menuLevel: number | undefined;
  let omitted = 0;
  const close = () => {
    if (menuLevel !== undefined && omitted > 0) {
      const count = `(${omitted} menu lines omitted; use query or invoke_menu for a menu item)`;
      folded.push(" ".repeat(menuLevel) + count);
    }
    menuLevel = undefined;
    omitted = 0;
  };
  for (const line of lines) {
    // Of a blank line -1, which ends the menu bar too.
    const level = line.search(/\S/);
    if (menuLevel !== undefined && level > menuLevel) {
      omitted++;
      continue;
    }
    if (menuLevel !== undefined && level < menuLevel) close();
    const indent = menuLevel === undefined ? MENU_BAR.exec(line)?.groups?.indent : undefined;
    if (indent !== undefined) menuLevel = indent.length + LEVEL;
    folded.push(line);
  }
  close();
  return folded;
}
