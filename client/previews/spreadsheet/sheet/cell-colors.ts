/** Of red, green and blue in how bright a colour appears. */
const BRIGHTNESS_SHARES = [0.2126, 0.7152, 0.0722];

/** Whether a fill, "#" and six hexadecimal digits, is so dark that the text on it must be white. */
export function isDarkFill(backgroundColor: string): boolean {
  const channels = backgroundColor.match(/[\da-f]{2}/gi) ?? [];
  const brightness = BRIGHTNESS_SHARES.reduce(
    (sum, share, index) => sum + share * Number.parseInt(channels[index] ?? "0", 16),
    0,
  );
  return brightness / 255 < 0.5;
}
