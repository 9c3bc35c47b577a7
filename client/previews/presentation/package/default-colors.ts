/** The accents of a presentation without a theme, and the slices of every pie. */
export const DEFAULT_ACCENT_COLORS = [
  "#4472c4",
  "#ed7d31",
  "#a5a5a5",
  "#ffc000",
  "#5b9bd5",
  "#70ad47",
] as const;
