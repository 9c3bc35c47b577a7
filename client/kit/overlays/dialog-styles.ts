/** Dims the whole window behind a dialog. While it lightens again, presses reach the page already. */
export const backdropClasses =
  "fixed inset-0 z-50 bg-black/50 transition-opacity duration-200 data-closed:pointer-events-none data-ending-style:opacity-0 data-starting-style:opacity-0";

/** A window in the middle of the page that fades and grows in, coming from a little higher. */
export const centredPopupClasses = [
  "fixed top-1/2 left-1/2 z-50 w-[calc(100%-2rem)] -translate-x-1/2 -translate-y-1/2 overflow-hidden rounded-xl bg-popover text-foreground shadow-dialog outline-none",
  "transition-[opacity,scale,translate] duration-200",
  "data-starting-style:-translate-y-[calc(50%+0.5rem)] data-starting-style:scale-95 data-starting-style:opacity-0",
  "data-ending-style:-translate-y-[calc(50%+0.5rem)] data-ending-style:scale-95 data-ending-style:opacity-0",
];
