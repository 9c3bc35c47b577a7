/** The language of code that is shown as the diagram it describes. */
export const DIAGRAM_LANGUAGE = "mermaid";
