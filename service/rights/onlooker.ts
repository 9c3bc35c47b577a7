import { requestOrigin } from "../operations/request-origin";

/** What one request changes at once is told once. */
const GATHER_MS = 50;
/** Windows read again what they are told of. All in the same moment would hold up everybody else. */
const BETWEEN_WINDOWS_MS = 25;

export interface Onlooker {
  readonly userId: string;
  /** The window that hears of it: it knows what it has changed itself. */
  readonly clientSessionId: string | null;
}

let nextTurn = 0;
const turns = new WeakMap<Onlooker, number>();

/** How long a window waits until it is told. All that it is told comes in one turn. */
function takeTurn(onlooker: Onlooker): number {
  const now = performance.now();
  const own = turns.get(onlooker) ?? 0;
  if (own > now) return own - now;
  const turn = Math.max(now + GATHER_MS, nextTurn);
  nextTurn = turn + BETWEEN_WINDOWS_MS;
  turns.set(onlooker, turn);
  return turn - now;
}

/** Tells once of changes that come together, and never of what the onlooker's own window has changed. */
export function gathered(onlooker: Onlooker, tell: () => void) {
  const { clientSessionId } = onlooker;
  let timer: NodeJS.Timeout | undefined;
  return {
    /** Answers whether it will be told. */
    gather() {
      const isOwnChange = clientSessionId !== null && requestOrigin()?.clientSessionId === clientSessionId;
      if (isOwnChange) return false;
      timer ??= setTimeout(() => {
        timer = undefined;
        tell();
      }, takeTurn(onlooker));
      return true;
    },
    endGathering: () => clearTimeout(timer),
  };
}

export function endAll(endings: readonly (() => void)[]): () => void {
  return () => {
    for (const end of endings) end();
  };
}
