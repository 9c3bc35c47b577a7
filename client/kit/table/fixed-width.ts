/** A column that keeps its width: one without it takes what the others leave over. */
export const fixedWidth = (size: number) => ({ size, minSize: size, maxSize: size, enableResizing: false });
