import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { openGate } from "../network/gate";
import { type ChatRecord, chats } from "../records/chats";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import type { ChatFolders } from "./chat-folders";
import { canCloseOff } from "./closed-shell";
import { watchDiskSessions } from "./disk-sessions";
import { mayHave, type SecretUse, takeSecretVariables } from "./secret-variables";
import type { ShellPlace, ShellProcess } from "./shell";

const MAX_SHELLS = 32;
/** One person leaves some to the others. */
const MAX_SHELLS_OF_ONE = 8;

/** Something that runs in a chat's folder. */
export interface Occupant {
  readonly chat: ChatRecord;
  readonly folder: string;
  readonly shell: Pick<ShellProcess, "pid" | "end">;
  readonly ended: Promise<void>;
  readonly secretNames: readonly string[];
  /** `advice` is for somebody in a terminal. */
  endFor(reason: string, advice: string): void;
}

interface Entrance extends SecretUse {
  readonly chat: ChatRecord;
  readonly person: Person;
  /** What to say to somebody who has too many. */
  readonly excess: string;
}

interface Leaving {
  /** Why the service ended it, if it did. */
  readonly ending: { readonly reason: string; readonly advice: string } | undefined;
  /** Hosts that it asked for in vain, with the reasons. */
  readonly refusals: ReadonlyMap<string, string>;
}

interface Place extends ShellPlace {
  readonly isClosedOff: boolean;
  /** Names of secrets that the person has in chats of their own, and not here. */
  readonly withheld: readonly string[];
  /** Counts what runs here, until the function is called that this answers. */
  occupy(shell: Occupant["shell"]): () => Leaving;
}

/** Prepares the chat's folder for something that runs there in a person's name. */
export type Enter = <T>(entrance: Entrance, begin: (place: Place) => Promise<T>) => Promise<T>;

export function createPlaces(service: ServiceContext, folders: ChatFolders, open: Set<Occupant>): Enter {
  const isClosedOff = canCloseOff();
  /** In whose names something runs or is about to, one entry for each. */
  const users: string[] = [];
  const sessions = watchDiskSessions(service, open);

  return async ({ chat, person, excess, ...use }, begin) => {
    const own = users.filter((id) => id === person.id);
    if (users.length >= MAX_SHELLS || own.length >= MAX_SHELLS_OF_ONE) throw new ServiceError(429, excess);
    users.push(person.id);
    let gate: Awaited<ReturnType<typeof openGate>> | undefined;
    const leave = () => {
      users.splice(users.indexOf(person.id), 1);
      gate?.close().catch((error) => console.error("A gate stays open", error));
    };
    try {
      // What was typed last gets into the copy too.
      await service.prepareReading(chat.canvas_id);
      service.readCanvas(chat.canvas_id);
      const isEmptied = sessions.begin(chat);
      if (isEmptied) await folders.remove(chat.id);
      const folder = await folders.refresh(chat.id);
      const present = noteUser(service.store, chat, person, isEmptied);
      gate = (await isClosedOff) ? await openGate(service, person.id, chat.canvas_id) : undefined;
      await endThoseWithSecrets(service.store, open, chat, person);
      const { variables, withheld } = takeSecretVariables(service, person, present, use);
      return await begin({
        folder,
        gate: gate?.path,
        secrets: variables,
        withheld,
        isClosedOff: await isClosedOff,
        occupy(shell) {
          let ending: Leaving["ending"];
          let end = () => {};
          const ended = new Promise<void>((resolve) => {
            end = resolve;
          });
          const endFor = (reason: string, advice: string) => {
            ending = { reason, advice };
            shell.end();
          };
          const occupant = { chat, folder, shell, ended, endFor, secretNames: Object.keys(variables) };
          open.add(occupant);
          return () => {
            open.delete(occupant);
            sessions.end(chat);
            leave();
            end();
            return { ending, refusals: gate?.refusals ?? new Map() };
          };
        },
      });
    } catch (error) {
      leave();
      throw error;
    }
  };
}

/** What has run here since before somebody could join would go on with secrets that this person may not have. */
async function endThoseWithSecrets(
  store: Store,
  open: ReadonlySet<Occupant>,
  chat: ChatRecord,
  person: Person,
): Promise<void> {
  const ending = [...open].filter(
    (other) => other.chat.id === chat.id && !mayHave(store, person, chat.canvas_id, other.secretNames),
  );
  for (const { endFor } of ending) {
    endFor("Somebody works in this chat now who may not have its secrets.", "Reopen the terminal to go on.");
  }
  await Promise.all(ending.map(({ ended }) => ended));
}

/** The chat as it is now, with the person among those who have left something in its folder. */
function noteUser(store: Store, chat: ChatRecord, person: Person, isEmpty: boolean): ChatRecord {
  const present = chats(store).get(chat.id) ?? chat;
  const known = (!isEmpty && present.folder_user_ids) || [];
  if (known.includes(person.id)) return present;
  return chats(store).patch(chat.id, { folder_user_ids: [...known, person.id] }) ?? present;
}
