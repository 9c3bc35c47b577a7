/** ":wave:" or ":wave::skin-tone-4:". Its groups are the name and the tone. */
export const emojiShortcodePattern = /:([\w+-]+):(?::skin-tone-([2-6]):)?/;
