/*
 * Shows a markdown file either formatted or as its numbered source lines, with a switch in the
 * preview's header. FileTextView loads the text first, and the inner component then holds the
 * chosen mode. Comments on lines belong to the raw mode alone, because only there do the drawn
 * lines match the stored ones.
 */
import { useState } from "react";
import type { FileRecord } from "@/api/types";
import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { Markdown } from "@/client/kit/markdown/markdown";
import { PreviewHeaderPortal } from "../header/preview-header-controls";
import { CodeLineList } from "./code-line-list";
import { FileTextView } from "./file-text-view";
import { TextLineAnnotations } from "./text-line-annotations";

/** A longer text would take too long to be set before somebody asks for it. */
const MAX_RICH_LENGTH = 200_000;

type MarkdownMode = "rich" | "raw";

interface MarkdownPreviewProps {
  readonly file: FileRecord;
}

/** A markdown text as it is meant, or as it was written. */
export function MarkdownPreview({ file }: MarkdownPreviewProps) {
  return <FileTextView file={file}>{(text) => <MarkdownText file={file} text={text} />}</FileTextView>;
}

/**
 * Mounted only once the text is there, so the first mode can be picked from its length.
 */
function MarkdownText({ file, text }: MarkdownPreviewProps & { readonly text: string }) {
  const { id, filename, content_type } = file;
  // The length counts only at mounting: 200,000 characters start as rich, 200,001 as raw.
  // Afterwards the mode is the reader's choice, and a long text can still be switched to rich.
  const [mode, setMode] = useState<MarkdownMode>(text.length > MAX_RICH_LENGTH ? "raw" : "rich");
  // Leaving raw mode unmounts the annotations with their state, so an open comment box closes and
  // annotating has to be turned on again.
  return (
    <>
      {mode === "raw" ? (
        <TextLineAnnotations
          fileId={id}
          fileName={filename}
          fileContentType={content_type ?? ""}
          content={text}
        >
          <CodeLineList content={text} language="markdown" />
        </TextLineAnnotations>
      ) : (
        <div className="posthog-sensitive size-full overflow-y-auto bg-background">
          <article className="korvel-markdown prose mx-auto max-w-[46rem] px-7 py-8 sm:px-12">
            <Markdown>{text}</Markdown>
          </article>
        </div>
      )}
      <MarkdownModeToggle mode={mode} onChange={setMode} />
    </>
  );
}

interface MarkdownModeToggleProps {
  readonly mode: MarkdownMode;
  readonly onChange: (mode: MarkdownMode) => void;
}

/** Stands last in the header, whatever else comes and goes there. */
function MarkdownModeToggle({ mode, onChange }: MarkdownModeToggleProps) {
  return (
    <PreviewHeaderPortal>
      <SegmentedControl value={mode} onValueChange={onChange} aria-label="View" className="order-last">
        <ModeItem mode="rich" name="Rich preview" icon="IconEye" />
        <ModeItem mode="raw" name="Raw markdown" icon="IconCode" />
      </SegmentedControl>
    </PreviewHeaderPortal>
  );
}

interface ModeItemProps {
  readonly mode: MarkdownMode;
  readonly name: string;
  readonly icon: IconName;
}

function ModeItem({ mode, name, icon }: ModeItemProps) {
  // Serves as element id and analytics id alike, for example markdown-preview-raw, so renaming a
  // mode changes both.
  const id = `markdown-preview-${mode}`;
  return (
    <SegmentedControlItem
      id={id}
      // The header is only there for buttons.
      render={<button type="button" />}
      nativeButton
      value={mode}
      size="iconSm"
      title={name}
      aria-label={name}
      analyticsId={id}
      analyticsCategory="canvas-attachment-panel"
      label={<Icon name={icon} size={14} />}
    />
  );
}
