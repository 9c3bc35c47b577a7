import { flip, shift } from "@floating-ui/dom";
import { type Editor, Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { PluginKey } from "@tiptap/pm/state";
import { ReactRenderer } from "@tiptap/react";
import { exitSuggestion, Suggestion, type SuggestionOptions } from "@tiptap/suggestion";
import type { MentionOption } from "@/client/core/mentions/mention-options";
import {
  type CanvasApiCallbacks,
  getEditorCanvasApi,
  type MentionMenuHandle,
  type MentionMenuProps,
  type SelectedMention,
} from "@/client/editor/canvas-editor/canvas-api";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { createId } from "@/shared/identifiers";
import { isMentionTypeOn } from "./mention-types";
import { canHoldMentions, PendingMention } from "./pending-mention";

const VIEWPORT_MARGIN_PX = 12;
const DISTANCE_PX = 6;

const mentionKey = new PluginKey<{ readonly active: boolean }>("entityMentionCommand");

/** Offers people, groups and audiences behind an "@". */
export const entityMentionCommand = Extension.create({
  name: "entityMentionCommand",
  priority: 200,
  addProseMirrorPlugins() {
    const { editor } = this;
    const { userMentionMenu } = getEditorCanvasApi(editor)?.api ?? {};
    if (!userMentionMenu) return [];

    /** Whether the next letter reopens the list of mentions that was closed last. */
    let reopens = true;
    /** Nobody was found for this text, nor will be for a longer one. */
    let hopelessQuery: string | undefined;
    let lastPick = Promise.resolve();

    const close = (options: { readonly reopens: boolean }) => {
      reopens = options.reopens;
      exitSuggestion(editor.view, mentionKey);
    };

    const popup = () =>
      popupAtQuery(userMentionMenu, {
        onEscape() {
          reopens = true;
        },
        // A name with a blank that nobody has is meant as text.
        onNoResults(query) {
          if (!/\s/.test(query)) return;
          hopelessQuery = query;
          close({ reopens: true });
        },
      });

    return [
      Suggestion<never, MentionOption>({
        pluginKey: mentionKey,
        editor,
        char: "@",
        allowSpaces: true,
        offset: { mainAxis: DISTANCE_PX },
        // The framework's own flip would rather begin the list elsewhere than above.
        flip: false,
        floatingUi: { middleware: [flip({ crossAxis: false }), shift({ padding: VIEWPORT_MARGIN_PX })] },
        allow: ({ state, range }) => canHoldMentions(state.doc.resolve(range.from).parent),
        shouldShow({ query, transaction }) {
          if (hopelessQuery !== undefined && query.startsWith(hopelessQuery)) return false;
          // What others write opens nothing here.
          return !isFromSharedDocument(transaction) || mentionKey.getState(editor.state)?.active === true;
        },
        shouldResetDismissed: ({ transaction }) =>
          reopens && transaction.docChanged && !isFromSharedDocument(transaction),
        command({ range, props: option }) {
          const mentionId = createId("mention");
          const node = createMention(editor, { ...option, mentionId });
          if (!node) {
            getEditorCanvasApi(editor)?.api.onError("This mention is not available in this canvas.");
            return;
          }
          const pending = new PendingMention(editor, node, range);
          close({ reopens: false });
          // One after another: two questions at once would cover each other.
          lastPick = lastPick.then(() => place(editor, pending, { ...option, mentionId }));
        },
        render: popup,
      }),
    ];
  },
});

function createMention(editor: Editor, { kind, target, label, mentionId }: SelectedMention): Node | null {
  const name = kind === "user" ? "zr_user_mention" : "zr_audience_mention";
  const type = isMentionTypeOn(editor, name) ? editor.schema.nodes[name] : undefined;
  const whom = kind === "user" ? { userId: target } : { kind, target };
  return type?.create({ ...whom, label, mentionId }) ?? null;
}

/** Lets the page ask what it must before the mention takes the place of the typed text. */
async function place(editor: Editor, pending: PendingMention, option: SelectedMention): Promise<void> {
  const { onMentionSelected, onError } = getEditorCanvasApi(editor)?.api ?? {};
  try {
    if (!pending.isStillIntact()) return;
    if (onMentionSelected) await onMentionSelected(option, pending.insert, pending.isStillIntact);
    else pending.insert();
  } catch (error) {
    const message = pending.isInserted
      ? "The mention was added, but sharing and notification could not be confirmed."
      : "The mention could not be added.";
    onError?.(message, error instanceof Error ? error : undefined);
  } finally {
    pending.end();
  }
}

interface PopupEvents {
  readonly onEscape: () => void;
  readonly onNoResults: (query: string) => void;
}

function popupAtQuery(
  menu: NonNullable<CanvasApiCallbacks["userMentionMenu"]>,
  { onEscape, onNoResults }: PopupEvents,
): ReturnType<NonNullable<SuggestionOptions<never, MentionOption>["render"]>> {
  let list: ReactRenderer<MentionMenuHandle, MentionMenuProps> | undefined;
  let unmount: (() => void) | undefined;
  return {
    onStart({ editor, query, command, mount }) {
      const started = new ReactRenderer<MentionMenuHandle, MentionMenuProps>(menu, {
        editor,
        props: {
          editor,
          query,
          command,
          // The list tells while it is drawn, and can't be taken away before that is done.
          onNoResults: () =>
            queueMicrotask(() => {
              if (list === started) onNoResults(started.props.query);
            }),
        },
        className: "entity-mention-popup z-40",
      });
      list = started;
      // Others may write above the line without the text growing as a whole.
      unmount = mount(started.element, { autoUpdate: { animationFrame: true } });
    },
    onUpdate: ({ query, command }) => list?.updateProps({ query, command }),
    onKeyDown({ event }) {
      if (event.key === "Escape") onEscape();
      return list?.ref?.onKeyDown(event) ?? false;
    },
    onExit() {
      unmount?.();
      list?.destroy();
      list = undefined;
    },
  };
}
