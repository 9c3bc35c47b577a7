import { use } from "react";
import type { FileRecord } from "@/api/types";
import { formatPayload } from "@/client/core/format/format-payload";
import { codeLanguage } from "./code-language";
import { CodeLineList } from "./code-line-list";
import { FileTextView } from "./file-text-view";
import { TextLineAnnotationContext } from "./text-line-annotation-context";
import { TextLineAnnotations } from "./text-line-annotations";
import { isOneLine } from "./text-lines";

interface TextFilePreviewProps {
  readonly file: FileRecord;
}

/** Code and plain text, line by line. */
export function TextFilePreview({ file }: TextFilePreviewProps) {
  const { id, filename, content_type } = file;
  const contentType = content_type ?? "";
  return (
    <FileTextView file={file}>
      {(text) => (
        <TextLineAnnotations fileId={id} fileName={filename} fileContentType={contentType} content={text}>
          <ReadableLines text={text} language={codeLanguage(filename, contentType)} />
        </TextLineAnnotations>
      )}
    </FileTextView>
  );
}

interface ReadableLinesProps {
  readonly text: string;
  readonly language: string;
}

/** Data that a program wrote on one line is set on several to be read; comments need the lines that are stored. */
function ReadableLines({ text, language }: ReadableLinesProps) {
  const { refersToLines } = use(TextLineAnnotationContext);
  const isSetAnew = language === "json" && isOneLine(text) && !refersToLines;
  return <CodeLineList content={isSetAnew ? formatPayload(text) : text} language={language} />;
}
