import { createContext } from "react";

/** Answers how a file that stands beside the canvas's text is opened there; nothing for any other file. */
type FindCanvasFile = (fileId: string) => (() => void) | undefined;

/** Given by pages that show files beside the chat. */
export const CanvasFileContext = createContext<FindCanvasFile | null>(null);
