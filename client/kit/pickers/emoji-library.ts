import { ASSETS } from "@/client/core/logos/logos";
import { lateModule } from "@/client/kit/late-module";

/** Where names, groups and search words of the emoji come from. */
export const emojiDataBaseUrl = `${ASSETS}/emojis`;

/** The headless picker and its data, so that there is one wait and one failure. */
export const emojiLibrary = lateModule(async () => {
  const library = await import("frimousse");
  await library.defaultEmojiDataResolver("en", { emojibaseUrl: emojiDataBaseUrl });
  return library;
});
