/** The text style of thoughts, which are quieter than answers. */
export const THOUGHT_CLASSES = "text-muted-foreground text-sm";
