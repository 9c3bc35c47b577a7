import { lateModule } from "@/client/kit/late-module";

/** Large, so it is loaded with the first PDF. */
export const pdfLibrary = lateModule(() => import("./load-pdf-library"));
