/*
 * Exercises the real service from the gallery: a file upload, a streamed chat reply and a request
 * that fails. A query for the current user comes first and decides whether the examples are
 * mounted at all. The upload and the stream each keep an AbortController in state, which marks
 * them as running and also gives the means to stop them. Failures end up in toasts, except for the
 * failed query, which gets an error panel.
 */
import { useEffect, useRef, useState } from "react";
import type { ChatStreamEvent } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { openEventStream, STREAM_END } from "@/client/core/api/event-stream";
import { appQueryClient, useApiQuery } from "@/client/core/api/queries";
import { type UploadedFile, uploadServiceFile } from "@/client/core/api/upload";
import { recentCanvasesQueryOptions } from "@/client/core/queries/canvases";
import { defaultChatQueryOptions } from "@/client/core/queries/chats";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { Specimen } from "@/client/gallery/specimen";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import {
  CircularProgress,
  CircularProgressRange,
  CircularProgressSvg,
  CircularProgressTrack,
} from "@/client/kit/feedback/circular-progress";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { showErrorToast, showInfoToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Markdown } from "@/client/kit/markdown/markdown";

/**
 * Used for the request and again in the toast's description, so the two name the same canvas.
 */
const MISSING_CANVAS = "memo_01h455vb4pex5vsknk084sn02q";

function Service() {
  const { data, isPending } = useApiQuery("get", "/users/me");
  // Nothing is drawn while the query is pending, so a signed-in user doesn't see the sign-in link
  // flash up.
  if (isPending) return null;
  if (!data) {
    return (
      <Specimen title="Nobody is signed in">
        <ExternalLink href="/" target="_self">
          Sign in on the start page, then come back
        </ExternalLink>
      </Specimen>
    );
  }
  return (
    <>
      <Specimen
        title="Upload"
        note="The trial desk makes uploads slow, refuses requests and takes the service away."
      >
        <Upload />
        <ExternalLink href="/trial-desk" className="text-sm">
          Trial desk
        </ExternalLink>
      </Specimen>
      <Specimen
        title="Live events"
        note="Asks in the chat of the last canvas; the assistant's reply arrives word by word."
      >
        <LiveReply />
      </Specimen>
      <Specimen title="A failed request" className="block">
        <MissingCanvas />
      </Specimen>
    </>
  );
}

function Upload() {
  const input = useRef<HTMLInputElement>(null);
  // Defined only during an upload. It disables the button, shows the ring and gives Cancel its
  // controller.
  const [upload, setUpload] = useState<{ controller: AbortController; percent: number }>();
  const [file, setFile] = useState<UploadedFile>();

  // Handles its own failures and so doesn't reject, which is why the change handler can drop the
  // promise with void.
  const send = async (chosen: File) => {
    const controller = new AbortController();
    setUpload({ controller, percent: 0 });
    try {
      const stored = await uploadServiceFile(chosen, {
        abortController: controller,
        // Puts the same controller back with each new percentage; without it Cancel would have
        // nothing to abort.
        onProgress: (percent) => setUpload({ controller, percent }),
      });
      // Set only on success, so after a failed or cancelled attempt the link to the previously
      // stored file comes back.
      setFile(stored);
      showSuccessToast(`**${chosen.name}** is stored`);
    } catch (error) {
      // An abort lands here like any other failure. The signal tells the two apart, so a cancel by
      // the user isn't reported as an error.
      if (controller.signal.aborted) showInfoToast("Upload cancelled");
      else showErrorToast(error, "Failed to upload the file");
    } finally {
      // Runs on success, failure and cancel alike, and so frees the button again.
      setUpload(undefined);
    }
  };

  return (
    <>
      <input
        ref={input}
        type="file"
        hidden
        onChange={({ target }) => {
          const chosen = target.files?.[0];
          // Emptying the input lets the same file be picked twice in a row, since the browser
          // fires no change event for an unchanged value. The file has to be read first, because
          // this also empties the list of files.
          target.value = "";
          if (chosen) void send(chosen);
        }}
      />
      <Button variant="outline" size="sm" disabled={Boolean(upload)} onClick={() => input.current?.click()}>
        Choose a file
      </Button>
      {upload && (
        <>
          <CircularProgress
            value={upload.percent}
            max={100}
            size={18}
            thickness={2.5}
            label={`${upload.percent}%`}
            className="text-sm tabular-nums"
          >
            <CircularProgressSvg>
              <CircularProgressTrack />
              <CircularProgressRange />
            </CircularProgressSvg>
          </CircularProgress>
          <Button variant="ghost" size="sm" onClick={() => upload.controller.abort()}>
            Cancel
          </Button>
        </>
      )}
      {file && !upload && (
        <ExternalLink href={file.signedUrl} className="text-sm">
          Open the stored file
        </ExternalLink>
      )}
    </>
  );
}

function LiveReply() {
  const [text, setText] = useState("");
  const [stream, setStream] = useState<AbortController>();
  // The cleanup belongs to the stream of its own render. When Stop sets the state to undefined, or
  // the component unmounts, the controller held until then is aborted. Stop therefore needs no
  // abort call of its own.
  useEffect(() => () => stream?.abort(), [stream]);

  // Finds the latest canvas, then its default chat, then opens the stream of that chat. Each step
  // needs the id from the one before, so they can't run side by side. A rejection goes to the
  // catch at the button.
  const follow = async () => {
    setText("");
    const recent = await appQueryClient.fetchQuery(recentCanvasesQueryOptions(1));
    const chat = await appQueryClient.fetchQuery(defaultChatQueryOptions(recent.data[0]?.id ?? ""));
    const chatId = chat.data?.id ?? "";
    const controller = await openEventStream({
      endpoint: "chatUnifiedStream",
      params: { pathParams: { chat_id: chatId } },
      // The question is sent only once the stream is open, so the start of the reply can't slip by
      // before anyone listens.
      onOpen: () => ask(chatId),
      onMessage({ event, data }) {
        // The end marker is compared before parsing because it isn't treated as JSON. The updater
        // form matters: this callback outlives the render that created it, and the text from that
        // render would be out of date. With "Hel" known and "lo" arriving, the result is "Hello".
        if (data !== STREAM_END) setText((known) => known + replyText({ event, data: JSON.parse(data) }));
      },
      onClose: () => setStream(undefined),
      onError(error) {
        setStream(undefined);
        showErrorToast(error, "The stream broke off");
      },
    });
    setStream(controller);
  };

  return (
    <div className="flex w-full flex-col items-start gap-3">
      {stream ? (
        <Button variant="outline" size="sm" onClick={() => setStream(undefined)}>
          Stop
        </Button>
      ) : (
        <Button
          variant="outline"
          size="sm"
          onClick={() => follow().catch((error) => showErrorToast(error, "There is no chat to follow"))}
        >
          Ask and follow the reply
        </Button>
      )}
      <div className="min-h-10 max-w-prose text-sm [&_ul]:my-2 [&_ul]:list-disc [&_ul]:pl-5">
        <Markdown>{text}</Markdown>
      </div>
    </div>
  );
}

async function ask(chatId: string): Promise<void> {
  // The client hands back an error answer as a value instead of throwing it, so it has to be
  // looked at here.
  const { error } = await apiClient.POST("/chats/{chat_id}/messages", {
    params: { path: { chat_id: chatId } },
    body: { message: { content: [{ type: "text", text: "What can you do?" }] } },
  });
  if (error) showErrorToast(error, "The question wasn't sent");
}

/** What an event adds to the reply. */
function replyText(event: { event: string; data: unknown }): string {
  // The cast isn't checked at run time; it lets the event name narrow the type of data. Events
  // other than an appended text give an empty string, which leaves the reply unchanged when it is
  // added.
  const { event: name, data } = event as ChatStreamEvent;
  return name === "block_patch" && data.patch.type === "text_append" ? data.patch.text : "";
}

function MissingCanvas() {
  const canvas = useApiQuery("get", "/canvas/{canvas_id}", {
    params: { path: { canvas_id: MISSING_CANVAS } },
  });
  // Draws nothing while the request is under way, so the example appears once the query has an
  // error.
  if (!canvas.error) return null;
  return (
    <FeedbackDialogContext
      value={{
        // Replaces the feedback dialog for everything inside, so a request to open it shows its
        // initial text in a toast instead.
        openFeedbackDialog: (options) => showInfoToast(options?.initialFeedback ?? "", { duration: "LONG" }),
        closeFeedbackDialog: () => {},
      }}
    >
      <ErrorState error={canvas.error} isRetrying={canvas.isFetching} onRetry={() => void canvas.refetch()}>
        <Button
          size="sm"
          variant="outline"
          onClick={() =>
            showErrorToast(canvas.error, undefined, { description: `While opening ${MISSING_CANVAS}` })
          }
        >
          Tell it in a toast
        </Button>
      </ErrorState>
    </FeedbackDialogContext>
  );
}

export default { title: "With the service", view: Service };
