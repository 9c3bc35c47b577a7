/*
 * Shows several files as rows in one card, with a button that downloads them together as an
 * archive. The rows come from the files as given, while the download and its size check use only
 * the records that are present. The button is disabled during a download, when there is nothing to
 * fetch and when the sum of the sizes is over the limit.
 */
import { useState } from "react";
import type { OutputFile } from "@/client/chat/transcript/transcript-item";
import { countOf } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";
import { toastError } from "@/client/kit/feedback/toasts";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { downloadFilesAsZip, MAX_ZIP_DOWNLOAD_BYTES } from "@/client/previews/files/files-as-zip";
import { ChatOutputFileRow } from "./chat-output-file-row";

const ARCHIVE_NAME = "korvel-files.zip";
const TOO_LARGE = "Too large to download together. Download each file from its menu.";

/** Files that the assistant shows one after the other. */
export function ChatOutputFileList({ files }: { readonly files: readonly OutputFile[] }) {
  // Disables the button and turns its icon while an archive is being made, so that a second click
  // can't start another.
  const [isDownloading, setIsDownloading] = useState(false);
  // Leaves out attachments of other types and those whose file is missing. A file that is listed
  // twice stays in twice and counts twice towards the size.
  const records = files.flatMap(({ attachment }) =>
    attachment.type === "file" && attachment.file ? [attachment.file] : [],
  );
  // A file of unknown size counts as 0. The limit itself is allowed: with a limit of 100 bytes, 60
  // and 40 pass and 60 and 41 don't.
  const isTooLarge = records.reduce((sum, { size }) => sum + (size ?? 0), 0) > MAX_ZIP_DOWNLOAD_BYTES;
  // Handles its own failures, which is why the click handler can drop the promise with `void`.
  const downloadAll = async () => {
    setIsDownloading(true);
    try {
      await downloadFilesAsZip(records, ARCHIVE_NAME);
    } catch (error) {
      // The name of the file that can't be had is no markdown.
      toastError(error instanceof Error ? error.message : "Failed to download files");
    } finally {
      // Runs after a failure too, so the button can be used for another try.
      setIsDownloading(false);
    }
  };
  return (
    <section className="flex w-full max-w-[420px] min-w-0 flex-col overflow-hidden rounded-lg border border-border bg-card">
      <header className="flex h-10 shrink-0 items-center justify-between gap-2 border-border border-b pr-2 pl-3 text-sm">
        <span className="font-medium">{countOf(files.length, "file")}</span>
        <DisabledReason reason={isTooLarge ? TOO_LARGE : undefined}>
          <Button
            variant="ghost"
            size="xs"
            disabled={isDownloading || records.length === 0 || isTooLarge}
            analyticsId="download-all-chat-files"
            analyticsCategory="chat-history"
            onClick={() => void downloadAll()}
          >
            <Icon
              name={isDownloading ? "IconLoader" : "IconArrowInbox"}
              className={isDownloading ? "animate-spin motion-reduce:animate-none" : undefined}
            />
            Download all
          </Button>
        </DisabledReason>
      </header>
      <ul aria-label="Displayed files" className="divide-y divide-border">
        {files.map(({ attachment, historyMetadata }, index) =>
          attachment.type === "file" ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: files keep their places, and one may have two.
            <ChatOutputFileRow key={index} attachment={attachment} historyMetadata={historyMetadata} />
          ) : null,
        )}
      </ul>
    </section>
  );
}
