let context: OffscreenCanvasRenderingContext2D | null | undefined;

/** The colour of a preset name. Presentations know the names of style sheets, some of them shortened: "dkBlue". */
export function hexOfColorName(name: string): string | undefined {
  const cssName = name
    .replace(/^dk/, "dark")
    .replace(/^lt/, "light")
    .replace(/^med(?!ium)/, "medium")
    .toLowerCase();
  if (!/^[a-z]+$/.test(cssName) || !CSS.supports("color", cssName)) return undefined;
  context ??= new OffscreenCanvas(1, 1).getContext("2d");
  if (!context) return undefined;
  context.fillStyle = cssName;
  return /^#[\da-f]{6}$/.test(context.fillStyle) ? context.fillStyle : undefined;
}
