import "./code-colors.css";

// This module is loaded with the first code in a language.

export { highlightCode } from "./code-tokens";
