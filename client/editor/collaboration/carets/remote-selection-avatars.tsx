import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { throttle } from "@/client/core/ui/throttle";
import type { AwarenessStates } from "@/client/editor/collaboration/provider/awareness-state";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";
import { changedRange } from "@/client/editor/extensions/changed-range";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { type AvatarMarker, areSamePeople, moveMarkers, namesBeside, putInPlace } from "./avatar-markers";
import { watchBlocks } from "./watch-blocks";
import { watchOthers } from "./watch-others";

const UPDATE_MS = 50;

/** Shows in the margin of a document who works beside which block. */
export function RemoteSelectionAvatars({ editor }: { readonly editor: Editor }) {
  const layer = useRef<HTMLDivElement>(null);
  /** Where the markers stand by now. They move without being drawn anew, which takes long beside a long text. */
  const shown = useRef<readonly AvatarMarker[]>([]);
  const [markers, setMarkers] = useState<readonly AvatarMarker[]>([]);

  useLayoutEffect(() => {
    if (layer.current) putInPlace(layer.current, shown.current);
  });

  useEffect(() => {
    // A page that shows again still has the editor that it left, for a moment.
    const provider = editor.isDestroyed ? null : providerOf(editor);
    if (!provider) return undefined;
    let previous: AwarenessStates = new Map();
    const draw = (isOwnMove: boolean) => {
      const current = new Map(provider.getAwarenessStates());
      const presence = { previous, current, userId: editor.storage.canvasApi?.config.userId, isOwnMove };
      previous = current;
      const place = layer.current;
      if (!place || editor.isDestroyed) return;
      const before = shown.current;
      shown.current = moveMarkers(before, editor, place, presence);
      if (shown.current === before) return;
      if (areSamePeople(before, shown.current)) putInPlace(place, shown.current);
      else setMarkers(shown.current);
    };
    const update = throttle(() => draw(true), UPDATE_MS);

    // Blocks move without anybody's caret when the page gets narrower, a picture arrives or others write above. The
    // markers go with them in the same frame.
    const blocks = watchBlocks(editor.view.dom, () => draw(false));
    const followLines = ({ transaction: { before } }: { readonly transaction: Transaction }) => {
      const { doc } = editor.state;
      if (before.childCount !== doc.childCount) blocks.skipWrittenLines();
      else if (!isOrderChanged(before, doc)) return;
      draw(false);
    };
    editor.on("transaction", followLines);
    const endWatching = watchOthers(provider, update);
    return () => {
      editor.off("transaction", followLines);
      blocks.end();
      endWatching();
      update.cancel();
    };
  }, [editor]);

  return (
    <div ref={layer} className="user-selection-highlight absolute top-0 left-0 z-50 size-0">
      {markers.map((marker) => (
        <Marker
          key={marker.clientId}
          {...marker}
          findNames={() => namesBeside(shown.current, marker.clientId)}
        />
      ))}
    </div>
  );
}

/** Whether one edit reaches over several blocks, as that of a dragged one: the text may be as high as before. */
function isOrderChanged(before: Node, doc: Node): boolean {
  const change = before === doc ? null : changedRange(before, doc);
  return change !== null && doc.resolve(change.from).index(0) !== doc.resolve(change.to).index(0);
}

interface MarkerProps extends Pick<AvatarMarker, "clientId" | "user"> {
  /** Of all in its pile. */
  readonly findNames: () => string;
}

function Marker({ clientId, user, findNames }: MarkerProps) {
  const name = user.name || user.email || "";
  const [names, setNames] = useState(name);
  return (
    <div
      id={`client-id-${clientId}`}
      className="user-highlight-container group absolute top-0 left-0 flex transition-[translate]"
      onPointerEnter={() => setNames(findNames())}
    >
      <UserAvatar
        src={user.avatarUrl}
        fullName={name}
        alt={name || "User avatar"}
        fallbackColorKey={user.id}
        className="cursor-pointer border-2"
        style={{ borderColor: user.color }}
      />
      <span className="pointer-events-none absolute top-0 left-full ml-1.5 w-max max-w-64 rounded-sm bg-popover px-1.5 py-0.5 text-xs opacity-0 shadow-popover transition-opacity duration-200 group-hover:opacity-100">
        {names || "Unknown User"}
      </span>
    </div>
  );
}

function providerOf(editor: Editor): KorvelCollaborationProvider | null {
  const caret = editor.extensionManager.extensions.find(({ name }) => name === "collaborationCaret");
  return caret?.options.provider ?? null;
}
