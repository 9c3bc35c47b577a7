/** How tooltips and hover cards appear: they fade and grow a little, away from their anchor, and leave the same way. */
export const floatingMotionClasses = [
  "origin-(--transform-origin) transition duration-150 data-instant:transition-none",
  "data-starting-style:scale-95 data-starting-style:opacity-0 data-ending-style:scale-95 data-ending-style:opacity-0",
  "data-[side=top]:data-starting-style:translate-y-(--slide) data-[side=top]:data-ending-style:translate-y-(--slide)",
  "data-[side=bottom]:data-starting-style:-translate-y-(--slide) data-[side=bottom]:data-ending-style:-translate-y-(--slide)",
  "data-[side=left]:data-starting-style:translate-x-(--slide) data-[side=left]:data-ending-style:translate-x-(--slide)",
  "data-[side=right]:data-starting-style:-translate-x-(--slide) data-[side=right]:data-ending-style:-translate-x-(--slide)",
];
