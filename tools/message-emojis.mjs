// Writes the emoji that chat tools name by shortcodes: of each name the plain emoji, then its five skin tones.
import { writeFileSync } from "node:fs";
import { createRequire } from "node:module";

const require = createRequire(import.meta.url);
const emojis = require("emojibase-data/en/compact.json");
const shortcodes = require("emojibase-data/en/shortcodes/iamcal.json");

const SKIN_TONES = ["1F3FB", "1F3FC", "1F3FD", "1F3FE", "1F3FF"];

const variantsByName = {};
for (const { hexcode, unicode, skins = [] } of emojis) {
  const tones = SKIN_TONES.map((tone) => skins.find((skin) => hasOnlyTone(skin.hexcode, tone))?.unicode);
  const variants = tones.every(Boolean) ? [unicode, ...tones] : [unicode];
  for (const name of [shortcodes[hexcode] ?? []].flat()) variantsByName[name] = variants;
}

const target = new URL("../client/core/emojis/slack-emojis.generated.json", import.meta.url);
writeFileSync(target, JSON.stringify({ emojis: variantsByName }));

/** People beside each other can have different tones; a shortcode names one for all. */
function hasOnlyTone(hexcode, tone) {
  return hexcode.split("-").every((part) => part === tone || !SKIN_TONES.includes(part));
}
