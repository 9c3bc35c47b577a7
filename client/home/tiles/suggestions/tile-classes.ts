/** What all tiles below the composer share, buttons and links. */
export const TILE_CLASSES = "h-10 w-full min-w-0 justify-start gap-2 rounded-lg px-3 text-sm";
