/*
 * Builds the options that xterm draws a terminal with, and exports the font values on their own so
 * that text outside the terminal can match it. Colours are read from the page's custom properties
 * at the time of the call; options made earlier keep the colours they were given.
 */
import type { ITerminalOptions, ITheme } from "@xterm/xterm";

export const TERMINAL_FONT = "JetBrains Mono, Menlo, Monaco, monospace";
export const TERMINAL_FONT_SIZE_PX = 11;
export const TERMINAL_LINE_HEIGHT = 1.2;

const COLORS = ["black", "red", "green", "yellow", "blue", "magenta", "cyan", "white"] as const;

/** The look of terminals: their font, and colours taken from the page's tokens. */
export function terminalOptions(): ITerminalOptions {
  return {
    cursorBlink: true,
    fontFamily: TERMINAL_FONT,
    fontSize: TERMINAL_FONT_SIZE_PX,
    lineHeight: TERMINAL_LINE_HEIGHT,
    scrollback: 50_000,
    theme: terminalTheme(),
  };
}

function terminalTheme(): ITheme {
  const styles = getComputedStyle(document.documentElement);
  // An empty name gives the base token, "--color-terminal", which serves as the background.
  const color = (name: string) => styles.getPropertyValue(`--color-terminal${name}`);
  // The theme's keys are in camel case, so "red" also fills "brightRed", read from
  // "--color-terminal-bright-red".
  const bright = (name: string) => `bright${name.charAt(0).toUpperCase()}${name.slice(1)}`;
  return {
    background: color(""),
    foreground: color("-foreground"),
    cursor: color("-foreground"),
    cursorAccent: color(""),
    selectionBackground: color("-selection"),
    ...Object.fromEntries(
      COLORS.flatMap((name) => [
        [name, color(`-${name}`)],
        [bright(name), color(`-bright-${name}`)],
      ]),
    ),
  };
}
