/*
 * Keeps an editor's drawn carets in step with the awareness states of its provider. The plugin
 * state holds the decorations, and the view part starts publishing this editor's caret and
 * watching the others. A move by somebody else sets a flag shared between `draw` and
 * `followOthers` and plans a timer; its transaction carries a mark that makes the plugin state
 * draw afresh. A text change that arrives first draws the carets too and lowers the flag, so the
 * timer then has nothing left to do. Other transactions only map the existing decorations.
 */
import "./carets.css";
import { Extension } from "@tiptap/core";
import { Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { DecorationSet, type EditorView } from "@tiptap/pm/view";
import { createDecorations, ySyncPluginKey } from "@tiptap/y-tiptap";
import { appBridge } from "@/client/core/bridge/app-bridge";
import {
  type AwarenessCursor,
  type AwarenessUser,
  listAwarenessUsers,
  type PresentUser,
} from "@/client/editor/collaboration/provider/awareness-state";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";
import { publishCaret } from "./caret-publisher";
import { withoutUndoBreak } from "./steady-caret";
import { watchOthers } from "./watch-others";

interface CaretOptions {
  readonly provider: KorvelCollaborationProvider | null;
  readonly user: AwarenessUser | null;
  readonly cursorViewId: string;
}

interface CaretStorage {
  users: readonly PresentUser[];
}

declare module "@tiptap/core" {
  interface Commands<ReturnType> {
    collaborationCaret: {
      /** Changes what the others see of this user. */
      updateUser: (user: AwarenessUser) => ReturnType;
      /** @deprecated Use `updateUser`. */
      user: (user: AwarenessUser) => ReturnType;
    };
  }
  interface Storage {
    collaborationCaret: CaretStorage;
  }
}

const OTHERS_MOVED = "others-moved";
const caretsKey = new PluginKey<DecorationSet>("collaborationCaret");

const extension = Extension.create<CaretOptions, CaretStorage>({
  name: "collaborationCaret",
  priority: 999,
  addOptions: () => ({ provider: null, user: null, cursorViewId: "default" }),
  addStorage: () => ({ users: [] }),
  addCommands() {
    const updateUser = (user: AwarenessUser) => () => {
      // Without a provider nothing is sent, yet the command still reports success.
      this.options.provider?.setAwarenessField("user", user);
      return true;
    };
    return {
      updateUser,
      user(user) {
        appBridge.logger.warn('The editor command "user" is deprecated, use "updateUser"');
        return updateUser(user);
      },
    };
  },
  addProseMirrorPlugins() {
    const { provider, user, cursorViewId } = this.options;
    // Without a provider the commands and the storage still exist, but nothing is drawn, published
    // or watched.
    if (!provider) return [];
    if (user) provider.setAwarenessField("user", user);
    return [caretsPlugin(provider, cursorViewId, this.storage)];
  },
});

/** Shows the others' carets and selections in an editor, and them this one's. */
export function collaborationCaret(options: Partial<CaretOptions>) {
  return extension.configure(options);
}

function caretsPlugin(provider: KorvelCollaborationProvider, viewId: string, storage: CaretStorage) {
  const news: CaretNews = { isWaiting: false };
  const draw = (state: Parameters<typeof createDecorations>[0]) => {
    // Lowered on every draw, whatever caused it: this is how a planned `redraw` learns that its
    // transaction is no longer needed.
    news.isWaiting = false;
    const { awareness, collaborationCursorsManager: carets } = provider;
    if (!awareness) return DecorationSet.empty;
    return createDecorations(
      state,
      awareness,
      (ownId, clientId, { cursor }) => clientId !== ownId && hasPlaces(cursor),
      (user, clientId) => carets.renderCursor({ name: user.name ?? "" }, clientId, viewId),
      (user) => ({ class: "collaboration-carets__selection", style: selectionStyle(user.color) }),
    );
  };
  return new Plugin<DecorationSet>({
    key: caretsKey,
    state: {
      init: (_, state) => draw(state),
      apply(transaction, drawn, _, state) {
        if (mayHaveMoved(transaction)) return draw(state);
        // Mapping keeps the carets beside their text during local typing without reading the
        // awareness again; an unchanged document keeps the very same set.
        return transaction.docChanged ? drawn.map(transaction.mapping, transaction.doc) : drawn;
      },
    },
    props: { decorations: (state) => caretsKey.getState(state) },
    view: (view) => {
      const publisher = provider.awareness && publishCaret(view, provider.awareness);
      const endWatching = followOthers(view, provider, storage, news);
      return {
        ...(publisher && { update: publisher.update }),
        destroy() {
          endWatching();
          publisher?.destroy();
        },
      };
    },
  });
}

function mayHaveMoved(transaction: Transaction): boolean {
  return (
    transaction.getMeta(caretsKey) === OTHERS_MOVED ||
    Boolean(transaction.getMeta(ySyncPluginKey)?.isChangeOrigin)
  );
}

/** Whether a caret, whose form other windows choose, has one that the library can read. */
export function hasPlaces(cursor: unknown): boolean {
  // A missing id counts as valid, since a Yjs relative position may leave `type` or `item` null.
  // One that is present needs whole numbers: `{ client: 5 }` fails because its `clock` is
  // undefined.
  const isId = (id: unknown) => {
    const { client, clock } = Object(id ?? { client: 0, clock: 0 });
    return Number.isInteger(client) && Number.isInteger(clock);
  };
  // `Object` turns null or undefined into an empty object, so a window without a cursor gives
  // false here instead of throwing.
  const { anchor, head }: AwarenessCursor = Object(cursor);
  return [anchor, head].every(
    (place) => place && isId(place.type) && isId(place.item) && typeof (place.tname ?? "") === "string",
  );
}

/** Only a colour: other windows choose this text too. */
function selectionStyle(color: string | undefined): string {
  // `#1a2B3c` passes, while `red` or the short `#abc` gives an empty style.
  return /^#[0-9a-f]{6}$/i.test(color ?? "") ? `--caret-color: ${color}` : "";
}

/** Remembers that somebody else has moved since the carets were drawn. */
interface CaretNews {
  isWaiting: boolean;
}

/** Draws the carets again when somebody else moved, unless that was done with the text that they wrote. */
function followOthers(
  view: EditorView,
  provider: KorvelCollaborationProvider,
  storage: CaretStorage,
  news: CaretNews,
) {
  let isPlanned = false;
  const redraw = () => {
    isPlanned = false;
    // The timer isn't cancelled when the view goes, so it can fire afterwards, and dispatching
    // then must be avoided.
    if (view.isDestroyed || !news.isWaiting) return;
    view.dispatch(withoutUndoBreak(view.state.tr.setMeta(caretsKey, OTHERS_MOVED)));
  };
  const listUsers = () => {
    storage.users = listAwarenessUsers(provider.getAwarenessStates());
  };
  // Fills the storage at once, so that readers needn't wait for the first change.
  listUsers();
  // Differs from any description, as even an empty list is written `[]`: the first report always
  // plans a redraw.
  let told = "";
  return watchOthers(provider, () => {
    listUsers();
    const carets = describeCarets(provider);
    // The user list above is refreshed in any case; only the drawing is spared when no name,
    // colour or place differs.
    if (carets === told) return;
    told = carets;
    news.isWaiting = true;
    // Several people's moves are drawn at once.
    if (!isPlanned) setTimeout(redraw);
    // Stays true until `redraw` runs, so three moves before then lead to one timer.
    isPlanned = true;
  });
}

/**
 * All that carets are drawn from. Their windows also count the letters before them, which change with every letter that
 * anybody writes above, and take the carets along.
 */
function describeCarets(provider: KorvelCollaborationProvider): string {
  const places = [...provider.getAwarenessStates()]
    .filter(([clientId]) => clientId !== provider.document.clientID)
    .map(([clientId, { user, cursor }]) => [clientId, user?.name, user?.color, cursor?.anchor, cursor?.head]);
  return JSON.stringify(places);
}
