import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import type { ChatRecord } from "../records/chats";
import { organizations } from "../records/organizations";

/** Where nothing has run for so long, the next command begins a new session. */
const SESSION_PAUSE_MS = 30 * MINUTE_MS;

export interface DiskSessions {
  /** Called before something runs in a chat's folder: whether that has to be emptied first. */
  begin(chat: ChatRecord): boolean;
  /** Called when it has ended. */
  end(chat: ChatRecord): void;
}

/** Organisations may want their sandboxes to forget everything from one session to the next. */
export function watchDiskSessions(
  { store, clock }: Pick<ServiceContext, "store" | "clock">,
  running: ReadonlySet<{ readonly chat: ChatRecord }>,
): DiskSessions {
  /** When something last began or ended in a chat's folder, since the service started. */
  const lastUses = new Map<string, number>();
  const isInSession = ({ id }: ChatRecord) => {
    const isRunning = [...running].some(({ chat }) => chat.id === id);
    return isRunning || clock.now() - (lastUses.get(id) ?? Number.NEGATIVE_INFINITY) < SESSION_PAUSE_MS;
  };
  const isKept = (chat: ChatRecord) => {
    const canvas = canvases(store).get(chat.canvas_id);
    return canvas && organizations(store).get(canvas.organization_id)?.computer_persist_disk !== false;
  };
  const end = ({ id }: ChatRecord) => void lastUses.set(id, clock.now());
  return {
    begin(chat) {
      const isNew = !isInSession(chat);
      // At once: a second command that begins beside the first finds its folder in use.
      end(chat);
      return isNew && !isKept(chat);
    },
    end,
  };
}
