/** The longest passage of a canvas that a message can refer to. */
export const MAX_SELECTED_CHARACTERS = 8000;

/** As much of a passage as a message takes, without half of a character that takes two places, such as an emoji. */
export function cutSelectedText(text: string): string {
  return text.slice(0, MAX_SELECTED_CHARACTERS).replace(/[\uD800-\uDBFF]$/, "");
}
