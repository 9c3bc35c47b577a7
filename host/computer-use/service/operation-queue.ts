/** Does one thing after another. One that fails doesn't keep the next from its turn. */
export class OperationQueue {
  #last: Promise<unknown> = Promise.resolve();

  enqueue<Result>(operation: () => Promise<Result>): Promise<Result> {
    const result = this.#last.then(operation);
    this.#last = result.catch(() => {});
    return result;
  }

  /** Resolves when all that was enqueued until now is done. */
  async whenDrained(): Promise<void> {
    await this.#last;
  }
}
