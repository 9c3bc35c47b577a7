/** One menu at most is open in a window. */
export const MENU_ID = "composer-menu";

export function menuOptionId(index: number): string {
  return `${MENU_ID}-${index}`;
}
