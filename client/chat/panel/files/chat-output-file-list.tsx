import type { OutputFile } from "@/client/chat/transcript/transcript-item";
import { ChatOutputFileView } from "./chat-output-file-view";

/** Files that the assistant shows one after the other. */
export function ChatOutputFileList({ files }: { readonly files: readonly OutputFile[] }) {
  return (
    <div className="flex w-full min-w-0 flex-col gap-1.5">
      {files.map(({ attachment, historyMetadata }, index) =>
        attachment.type === "file" ? (
          <ChatOutputFileView
            key={attachment.file?.id ?? index}
            attachment={attachment}
            historyMetadata={historyMetadata}
          />
        ) : null,
      )}
    </div>
  );
}
