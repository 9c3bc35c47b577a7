import workerAddress from "pdfjs-dist/legacy/build/pdf.worker.min.mjs?url";

let spare: Worker | undefined;

/** Starts the next document's worker before that is there: its script is long. */
export function preparePdfWorker(): void {
  spare ??= startWorker();
}

/** A worker for one document, which whoever takes it ends. One that reads a broken file for ever holds up no other. */
export function takePdfWorker(): Worker {
  const worker = spare ?? startWorker();
  spare = undefined;
  return worker;
}

function startWorker(): Worker {
  const worker = new Worker(workerAddress, { type: "module" });
  worker.addEventListener("error", () => {
    if (spare === worker) spare = undefined;
  });
  return worker;
}
