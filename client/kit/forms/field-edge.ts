/** The edge of everything that holds a value, so that fields and selects side by side look alike. */
export const FIELD_EDGE_CLASSES = "border-border-strong shadow-button";
