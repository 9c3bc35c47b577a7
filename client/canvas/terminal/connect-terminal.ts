import type { Terminal } from "@xterm/xterm";
import { getSocketCredential } from "@/client/core/api/credentials";
import { env } from "@/shared/env/page-env";
import { readTerminalFrame, terminalMessage } from "./terminal-messages";
import {
  TERMINAL_FINAL_CLOSE_CODES,
  TERMINAL_MAX_RECONNECTS,
  terminalReconnectDelay,
} from "./terminal-reconnect";

const RED = 31;
const YELLOW = 33;

/** The service takes no long messages. Each piece ends with a whole character. */
const INPUT_PIECE = /.{1,8000}/gsu;

const line = (color: number, text: string) => `\x1b[${color}m${text}\x1b[0m\r\n`;

/**
 * Connects a terminal with the shell of a chat and comes back to it when the connection is lost. `onReady` runs as soon
 * as there is a shell or a reason why there is none. Answers what ends it.
 */
export function connectTerminal(terminal: Terminal, chatId: string, onReady: () => void): () => void {
  const address = `${env.KORVEL_SERVER_WS_BASE_URL}/api/terminal/${encodeURIComponent(chatId)}/shell/ws`;
  const credential = getSocketCredential();
  let socket: WebSocket | undefined;
  let reconnects = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isDisposed = false;

  const send: (...message: Parameters<typeof terminalMessage>) => void = (message) => {
    if (socket?.readyState === WebSocket.OPEN) socket.send(terminalMessage(message));
  };
  const tellSize = ({ cols, rows }: { cols: number; rows: number }) => {
    if (cols > 0 && rows > 0) send({ type: "resize", cols, rows });
  };

  const connect = () => {
    const current = new WebSocket(address, credential ? [credential] : []);
    socket = current;
    current.onmessage = ({ data }) => {
      if (isDisposed || typeof data !== "string") return;
      const frame = readTerminalFrame(data);
      if (frame.type === "output") terminal.write(frame.text);
      else if (frame.type === "error") terminal.write(line(RED, `Error: ${frame.message}`));
      else if (frame.type === "ready") {
        reconnects = 0;
        onReady();
        // Once all that came before is drawn: the service waits for it with what is still to come.
        terminal.write("", () => !isDisposed && tellSize(terminal));
      }
    };
    current.onerror = () => !isDisposed && onReady();
    current.onclose = ({ code }) => {
      if (isDisposed) return;
      onReady();
      if (code === 1000) return;
      terminal.write("\r\n");
      if (TERMINAL_FINAL_CLOSE_CODES.has(code)) {
        terminal.write(line(RED, `Connection closed (code: ${code}).`));
      } else if (reconnects >= TERMINAL_MAX_RECONNECTS) {
        terminal.write(line(RED, "Connection lost. Reopen terminal to try again."));
      } else {
        terminal.write(line(YELLOW, "Reconnecting..."));
        timer = setTimeout(connect, terminalReconnectDelay(reconnects));
        reconnects++;
      }
    };
  };

  const input = terminal.onData((data) => {
    for (const piece of data.match(INPUT_PIECE) ?? []) send({ type: "input", data: piece });
  });
  const resize = terminal.onResize(tellSize);
  connect();
  return () => {
    isDisposed = true;
    clearTimeout(timer);
    input.dispose();
    resize.dispose();
    socket?.close();
  };
}
