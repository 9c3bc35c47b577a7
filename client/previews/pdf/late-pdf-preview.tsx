import { usePrefetchQuery } from "@tanstack/react-query";
import { lateModule } from "@/client/kit/late-module";
import { LatePreview } from "../files/late-preview";
import type { PreviewProps } from "../files/preview-props";
import { pdfBytesQueryOptions } from "./pdf-bytes";

const preview = lateModule(() => import("./pdf-preview"));

/** A PDF, whose bytes are asked for together with all that draws them. */
export function LatePdfPreview(props: PreviewProps) {
  usePrefetchQuery(pdfBytesQueryOptions(props.fileId));
  return <LatePreview source={preview}>{({ PdfPreview }) => <PdfPreview {...props} />}</LatePreview>;
}
