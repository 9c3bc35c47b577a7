/*
 * Opens terminals and runs single commands in the folder of a chat, and keeps those folders in
 * step with the records. Both ways in go through `enter`, which hands over a place to start in;
 * `occupy` then takes the place and gives back `leave`, to be called once the process ends. The
 * set `open` is shared between the places, the watch over resources and the listeners on records.
 */
import type { ServiceContext } from "../context";
import { canvasAttachments } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import { type ChatRecord, chats } from "../records/chats";
import type { Person } from "../records/people";
import { openChatFolders } from "./chat-folders";
import { loadClosedShell } from "./closed-shell";
import { createPlaces, type Occupant } from "./places";
import { type RunCommand, startCommand } from "./run-command";
import { withheldNotice } from "./secret-variables";
import type { Shell, ShellListener } from "./shell";
import { startTextShell } from "./text-shell";
import { watchUse } from "./watch-use";

/** Each chat has a folder of its own, in which commands run apart from everything else on this machine. */
export interface Sandboxes {
  /** Starts a shell beside copies of the canvas's text and files. */
  openShell(chat: ChatRecord, person: Person, listener: ShellListener): Promise<Shell>;
  /** Runs a command line in the same place. */
  runCommand: RunCommand;
  /** Ends every shell. The folders stay. */
  stop(): Promise<void>;
}

export function createSandboxes(service: ServiceContext, options: { fresh: boolean }): Sandboxes {
  const { store } = service;
  const folders = openChatFolders(service, options);
  const open = new Set<Occupant>();
  const enter = createPlaces(service, folders, open);

  const refreshBeside = (canvasId: string) => {
    // A chat may have several shells open at once: with two terminals and a command its id comes
    // up three times, and the set refreshes its folder once.
    const chatIds = [...open].filter(({ chat }) => chat.canvas_id === canvasId).map(({ chat }) => chat.id);
    for (const chatId of new Set(chatIds)) {
      folders.refresh(chatId).catch((error) => console.error(`${chatId} has old copies`, error));
    }
  };
  const removeFolder = async (chatId: string) => {
    // Waits until the chat's shells have ended, so that none of them still writes into the folder
    // while it is removed.
    await endShells([...open].filter(({ chat }) => chat.id === chatId));
    await folders.remove(chatId);
  };
  const endings = [
    watchUse(open),
    canvases(store).onChange((change) => {
      // Other changes to a canvas, such as attached automations, leave the copies of its text
      // valid.
      if (change.kind === "put" && change.record.content !== change.previous?.content) {
        refreshBeside(change.record.id);
      }
    }),
    canvasAttachments(store).onChange((change) => {
      refreshBeside((change.kind === "put" ? change.record : change.previous).canvas_id);
    }),
    chats(store).onChange((change) => {
      if (change.kind === "put") return;
      const { id } = change.previous;
      removeFolder(id).catch((error) => console.error(`The folder of ${id} stays`, error));
    }),
  ];

  return {
    openShell: (chat, person, listener) => {
      const excess = "Too many terminals are open. Close one and try again.";
      return enter({ chat, person, toolName: "terminal", excess }, async (place) => {
        const startIn = place.isClosedOff ? await loadClosedShell() : startTextShell;
        const shell = startIn(place, {
          onOutput: listener.onOutput,
          onEnd(failure) {
            // `leave` is assigned only after the shell has started, so an end must not be reported
            // while `startIn` still runs.
            const { ending } = leave();
            listener.onEnd(ending ? `${ending.reason} ${ending.advice}` : failure);
          },
        });
        const leave = place.occupy(shell);
        if (place.withheld.length > 0) listener.onOutput(`${withheldNotice(place.withheld)}\r\n`);
        return shell;
      });
    },
    runCommand: ({ chat, person, line, listener }) => {
      const excess = "Too many commands are running. Wait until one has ended.";
      return enter({ chat, person, toolName: "bash", line, excess }, async (place) => {
        const command = startCommand(
          { ...place, line },
          {
            onOutput: listener.onOutput,
            onEnd(exitCode) {
              const { ending, refusals } = leave();
              listener.onEnd({ exitCode, reason: ending?.reason, refusals, withheld: place.withheld });
            },
          },
        );
        const leave = place.occupy(command);
        return command;
      });
    },
    async stop() {
      // The listeners go first, so no change to a record starts work on folders while the shells
      // end.
      for (const end of endings) end();
      await endShells([...open]);
    },
  };
}

async function endShells(shells: readonly Occupant[]): Promise<void> {
  // All are told to end before any is waited for, so they end side by side.
  for (const { shell } of shells) shell.end();
  await Promise.all(shells.map(({ ended }) => ended));
}
