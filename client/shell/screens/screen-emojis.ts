/**
 * Emoji sets passed to the screens' notices, one for each situation.
 */
export const NO_ACCESS_EMOJIS = ["🔒", "🔐", "🔑", "🗝️", "🚪", "🙈", "⛔️"];
export const SIGNED_OUT_EMOJIS = ["🔑", "🗝️", "🚪", "👋"];
export const SEARCH_EMOJIS = ["🔍", "🔎", "🗺️", "🧭", "❓", "👀"];
