/** A comment on a place in a file. */
export interface FileAnnotationView {
  readonly kind: "file";
  /** Unique within its list. */
  readonly id: string;
  readonly fileName: string;
  readonly contentType?: string | undefined;
  readonly body: string;
  /** The place in the file that the annotation is about. */
  readonly targetLabel?: string | undefined;
  /** The picture of the place is still on its way. */
  readonly uploading?: boolean;
  /** In percents. */
  readonly uploadProgress?: number;
  readonly screenshotUrl?: string | undefined;
  readonly onOpenScreenshot?: (() => void) | undefined;
}

/** A comment on a passage of an earlier message. */
interface QuoteAnnotationView {
  readonly kind: "chat_message";
  readonly id: string;
  readonly selectedText: string;
  readonly body: string;
}

/** One row in the list of a message's comments. */
export type AnnotationViewModel = FileAnnotationView | QuoteAnnotationView;
