/** An upload of this window, as its place in the text shows it. */
export interface RunningUpload {
  /** A local address of the chosen file. */
  readonly previewUrl: string;
  /** Whole percents. */
  readonly progress: number;
}

/**
 * The uploads of this window, which go on when their editor is gone. Only what all need to know of them stands in the
 * document.
 */
export class RunningUploads {
  readonly #uploads = new Map<string, RunningUpload>();
  readonly #listeners = new Set<() => void>();

  get(uploadId: string): RunningUpload | undefined {
    return this.#uploads.get(uploadId);
  }

  start(uploadId: string, file: Blob): void {
    this.#uploads.set(uploadId, { previewUrl: URL.createObjectURL(file), progress: 0 });
  }

  update(uploadId: string, progress: number): boolean {
    const upload = this.#uploads.get(uploadId);
    if (!upload) return false;
    this.#uploads.set(uploadId, { ...upload, progress });
    for (const listener of this.#listeners) listener();
    return true;
  }

  end(uploadId: string): void {
    const upload = this.#uploads.get(uploadId);
    if (upload) URL.revokeObjectURL(upload.previewUrl);
    this.#uploads.delete(uploadId);
  }

  /** Calls back with each step of an upload until the answer is called. */
  follow(listener: () => void): () => void {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  }
}

export const runningUploads = new RunningUploads();
