/** Runs a callback once the next frame is painted, or soon while nobody sees the window. Answers what calls it off. */
export function afterPaint(callback: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    timer = setTimeout(callback);
  };
  if (document.visibilityState === "hidden") wait();
  const frame = timer === undefined ? requestAnimationFrame(wait) : undefined;
  return () => {
    if (frame !== undefined) cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}
