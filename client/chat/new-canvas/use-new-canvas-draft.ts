import { atom, getDefaultStore, type PrimitiveAtom, useAtom, useStore } from "jotai";
import { getSessionIdentity, onSessionChange } from "@/client/core/session/session-change";
import { type DraftKey, dropSentDraft, getDraft } from "@/client/core/storage/drafts";
import { useDraft } from "@/client/core/ui/use-draft";
import type { NewCanvasSubmission } from "./new-canvas-composer";
import { type NewCanvasUpload, releaseUpload } from "./new-canvas-upload";

/** What a place where chats begin keeps besides the text, for as long as the window is there. */
interface Place {
  readonly uploads: PrimitiveAtom<readonly NewCanvasUpload[]>;
  /** A message is becoming a chat. Somebody who leaves the page and comes back meanwhile can't send it twice. */
  readonly isSending: PrimitiveAtom<boolean>;
}

const places = new Map<DraftKey, Place>();

/**
 * What somebody writes where a chat can begin, for the composer there. It belongs to the place, not to the page: a
 * message may be accepted after its page has gone, and must not stand there again.
 * @param submit Says whether the message was taken. Its text then leaves the field.
 */
export function useNewCanvasDraft(
  key: DraftKey,
  submit: (submission: NewCanvasSubmission) => Promise<boolean>,
) {
  const { value, change } = useDraft(key, "");
  const place = placeOf(key);
  const [uploadedFiles, onUploadedFilesChange] = useAtom(place.uploads);
  const [isSubmitting, setIsSubmitting] = useAtom(place.isSending);
  const store = useStore();

  const onSubmit = async (submission: NewCanvasSubmission) => {
    // Asked of the store: the view may be older than a second Enter.
    if (store.get(place.isSending)) return false;
    const session = getSessionIdentity();
    const sent = getDraft(key);
    setIsSubmitting(true);
    const isTaken = await submit(submission);
    // What stands there by now is somebody else's.
    if (session !== getSessionIdentity()) return false;
    setIsSubmitting(false);
    if (isTaken) dropSentDraft(key, sent);
    return isTaken;
  };
  return {
    value,
    onChange: change,
    uploadedFiles,
    onUploadedFilesChange,
    isSubmitting,
    disabled: isSubmitting,
    onSubmit,
  };
}

function placeOf(key: DraftKey): Place {
  const place = places.get(key) ?? { uploads: atom<readonly NewCanvasUpload[]>([]), isSending: atom(false) };
  places.set(key, place);
  return place;
}

onSessionChange(() => {
  const store = getDefaultStore();
  for (const { uploads, isSending } of places.values()) {
    store.get(uploads).forEach(releaseUpload);
    store.set(uploads, []);
    store.set(isSending, false);
  }
});
