/** Puts lines together again that a program's output brings in pieces. */
export class WholeLines {
  /** Kept apart: a long line comes in hundreds of pieces, and joining them each time would take long. */
  #pieces: string[] = [];

  /** The lines that this piece has completed. */
  read(text: string): readonly string[] {
    const [end = "", ...others] = text.split("\n");
    this.#pieces.push(end);
    if (others.length === 0) return [];
    const lines = [this.#pieces.join(""), ...others];
    this.#pieces = [lines.pop() ?? ""];
    return lines;
  }
}
