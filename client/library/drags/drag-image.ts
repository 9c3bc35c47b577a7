const DRAG_IMAGE = [
  "pointer-events-none fixed -top-[1000px] -left-[1000px] max-w-[260px] truncate rounded-md border border-border",
  "bg-popover px-2.5 py-1.5 font-medium text-popover-foreground text-xs",
].join(" ");

/**
 * A label that follows the pointer while something is dragged. It stands outside the window for as long as the browser
 * needs to take its picture.
 * @param className Sets the image of several things apart from that of one.
 */
export function createDragImage(label: string, className = ""): HTMLElement {
  const image = document.createElement("div");
  image.className = `${DRAG_IMAGE} ${className}`;
  image.textContent = label;
  document.body.append(image);
  requestAnimationFrame(() => requestAnimationFrame(() => image.remove()));
  return image;
}
