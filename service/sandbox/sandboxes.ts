import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { openGate } from "../network/gate";
import { canvasAttachments } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import { type ChatRecord, chats } from "../records/chats";
import type { Person } from "../records/people";
import { openChatFolders } from "./chat-folders";
import { canCloseOff, loadClosedShell } from "./closed-shell";
import { type RunCommand, startCommand } from "./run-command";
import { takeSecretVariables, type Variables } from "./secret-variables";
import type { Shell, ShellListener, ShellProcess } from "./shell";
import { startTextShell } from "./text-shell";
import { watchUse } from "./watch-use";

const MAX_SHELLS = 32;
/** One person leaves some to the others. */
const MAX_SHELLS_OF_ONE = 8;

/** Each chat has a folder of its own, in which commands run apart from everything else on this machine. */
export interface Sandboxes {
  /** Starts a shell beside copies of the canvas's text and files. */
  openShell(chat: ChatRecord, person: Person, listener: ShellListener): Promise<Shell>;
  /** Runs a command line in the same place. */
  runCommand: RunCommand;
  /** Ends every shell. The folders stay. */
  stop(): Promise<void>;
}

interface OpenShell {
  readonly chat: ChatRecord;
  readonly folder: string;
  readonly shell: Pick<ShellProcess, "pid" | "end">;
  readonly ended: Promise<void>;
  endFor(reason: string, advice: string): void;
}

/** Where something is about to run. */
interface Place {
  readonly folder: string;
  readonly secrets: Variables;
  readonly isClosedOff: boolean;
  /** Watches over it until the function is called that this answers; with why it was ended, if it was. */
  watch(process: OpenShell["shell"]): () => { reason: string; advice: string } | undefined;
}

interface Entrance {
  readonly chat: ChatRecord;
  readonly person: Person;
  /** For the log of who used secrets. */
  readonly toolName: string;
  /** What to say to somebody who has too many. */
  readonly excess: string;
}

export function createSandboxes(service: ServiceContext, options: { fresh: boolean }): Sandboxes {
  const { store } = service;
  const folders = openChatFolders(service, options);
  const isClosedOff = canCloseOff();
  const open = new Set<OpenShell>();
  /** Whose shells are open or being started, one entry for each. */
  const users: string[] = [];
  const leave = (personId: string) => void users.splice(users.indexOf(personId), 1);

  const refreshBeside = (canvasId: string) => {
    const chatIds = [...open].filter(({ chat }) => chat.canvas_id === canvasId).map(({ chat }) => chat.id);
    for (const chatId of new Set(chatIds)) {
      folders.refresh(chatId).catch((error) => console.error(`${chatId} has old copies`, error));
    }
  };
  const removeFolder = async (chatId: string) => {
    await endShells([...open].filter(({ chat }) => chat.id === chatId));
    await folders.remove(chatId);
  };
  const endings = [
    watchUse(open),
    canvases(store).onChange((change) => {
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

  /** Begins something in the chat's folder, which then counts as the person's. */
  const enter = async <T>(
    { chat, person, toolName, excess }: Entrance,
    begin: (place: Place) => Promise<T>,
  ): Promise<T> => {
    const own = users.filter((id) => id === person.id);
    if (users.length >= MAX_SHELLS || own.length >= MAX_SHELLS_OF_ONE) throw new ServiceError(429, excess);
    users.push(person.id);
    try {
      // What was typed last gets into the copy too.
      service.readCanvas(chat.canvas_id);
      const folder = await folders.refresh(chat.id);
      return await begin({
        folder,
        secrets: takeSecretVariables(service, person, toolName),
        isClosedOff: await isClosedOff,
        watch(shell) {
          let ending: { reason: string; advice: string } | undefined;
          let end = () => {};
          const ended = new Promise<void>((resolve) => {
            end = resolve;
          });
          const endFor = (reason: string, advice: string) => {
            ending = { reason, advice };
            shell.end();
          };
          const entry: OpenShell = { chat, folder, shell, ended, endFor };
          open.add(entry);
          return () => {
            open.delete(entry);
            leave(person.id);
            end();
            return ending;
          };
        },
      });
    } catch (error) {
      leave(person.id);
      throw error;
    }
  };

  return {
    openShell: (chat, person, listener) => {
      const excess = "Too many terminals are open. Close one and try again.";
      return enter({ chat, person, toolName: "terminal", excess }, async (place) => {
        const startIn = place.isClosedOff ? await loadClosedShell() : startTextShell;
        const shell = startIn(place.folder, place.secrets, {
          onOutput: listener.onOutput,
          onEnd(failure) {
            const ending = leavePlace();
            listener.onEnd(ending ? `${ending.reason} ${ending.advice}` : failure);
          },
        });
        const leavePlace = place.watch(shell);
        return shell;
      });
    },
    runCommand: ({ chat, person, line, listener }) => {
      const excess = "Too many commands are running. Wait until one has ended.";
      return enter({ chat, person, toolName: "bash", excess }, async (place) => {
        const gate = place.isClosedOff ? await openGate(service, person.id) : undefined;
        const command = startCommand(
          { ...place, line, gate: gate?.path },
          {
            onOutput: listener.onOutput,
            onEnd(exitCode) {
              const ending = leavePlace();
              const refusals = gate?.refusals ?? new Map();
              gate?.close().catch((error) => console.error("A gate stays open", error));
              listener.onEnd({ exitCode, reason: ending?.reason, refusals });
            },
          },
        );
        const leavePlace = place.watch(command);
        return command;
      });
    },
    async stop() {
      for (const end of endings) end();
      await endShells([...open]);
    },
  };
}

async function endShells(shells: readonly OpenShell[]): Promise<void> {
  for (const { shell } of shells) shell.end();
  await Promise.all(shells.map(({ ended }) => ended));
}
