import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { canvasAttachments } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import { type ChatRecord, chats } from "../records/chats";
import type { Person } from "../records/people";
import { openChatFolders } from "./chat-folders";
import { canCloseOff, loadClosedShell } from "./closed-shell";
import { takeSecretVariables } from "./secret-variables";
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
  /** Ends every shell. The folders stay. */
  stop(): Promise<void>;
}

interface OpenShell {
  readonly chat: ChatRecord;
  readonly folder: string;
  readonly shell: ShellProcess;
  readonly ended: Promise<void>;
  endFor(reason: string): void;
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

  const start = async (chat: ChatRecord, person: Person, listener: ShellListener): Promise<Shell> => {
    const startIn = (await isClosedOff) ? await loadClosedShell() : startTextShell;
    // What was typed last gets into the copy too.
    service.readCanvas(chat.canvas_id);
    const folder = await folders.refresh(chat.id);
    let excess: string | undefined;
    let end = () => {};
    const ended = new Promise<void>((resolve) => {
      end = resolve;
    });
    const secrets = takeSecretVariables(service, person, "terminal");
    const shell = startIn(folder, secrets, {
      onOutput: listener.onOutput,
      onEnd(failure) {
        open.delete(entry);
        leave(person.id);
        end();
        listener.onEnd(excess ?? failure);
      },
    });
    const entry: OpenShell = {
      chat,
      folder,
      shell,
      ended,
      endFor(reason) {
        excess = reason;
        shell.end();
      },
    };
    open.add(entry);
    return shell;
  };

  return {
    async openShell(chat, person, listener) {
      const own = users.filter((id) => id === person.id);
      if (users.length >= MAX_SHELLS || own.length >= MAX_SHELLS_OF_ONE) {
        throw new ServiceError(429, "Too many terminals are open. Close one and try again.");
      }
      users.push(person.id);
      try {
        return await start(chat, person, listener);
      } catch (error) {
        leave(person.id);
        throw error;
      }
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
