/** The pace of a collapsible panel: it opens slowing down, and closes faster than it opened. */
export const collapsibleAnimationClasses = [
  "data-open:duration-160 data-open:ease-[cubic-bezier(0.2,0.8,0.2,1)]",
  "data-closed:duration-130 data-closed:ease-[cubic-bezier(0.4,0,1,1)]",
].join(" ");
