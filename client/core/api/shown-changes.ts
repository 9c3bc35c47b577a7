import {
  matchQuery,
  type Query,
  type QueryCacheNotifyEvent,
  type QueryClient,
  replaceEqualDeep,
} from "@tanstack/react-query";
import type { CacheChange } from "./cache-changes";
import { takeBack } from "./take-back";

interface ShownChange {
  changes: readonly CacheChange[];
  isSaved: boolean;
}

/** A change as it lies on one cached answer. */
interface Layer {
  readonly change: ShownChange;
  before: unknown;
  after: unknown;
  /** Whether the answer on its way was asked for after the change was saved, and so holds it already. */
  isInNextAnswer: boolean;
}

/**
 * Shows a change in the cache at once and saves it. If that fails, it alone is taken back, whatever else has changed
 * meanwhile. An answer that the service gave before it knew of the change is shown with it.
 * @param changesOf Asked first without and then with the service's answer, which may know more: a new record's id.
 */
export async function saveShownAtOnce<Answer>(
  queryClient: QueryClient,
  changesOf: (answer?: Answer) => readonly CacheChange[],
  save: () => Promise<Answer>,
): Promise<Answer> {
  const shownChanges = shownChangesOf(queryClient);
  const change = shownChanges.show(changesOf());
  let answer: Answer;
  try {
    answer = await save();
  } catch (error) {
    shownChanges.takeBack(change);
    throw error;
  }
  shownChanges.keep(change, changesOf(answer));
  return answer;
}

const known = new WeakMap<QueryClient, ShownChanges>();

function shownChangesOf(queryClient: QueryClient): ShownChanges {
  const shownChanges = known.get(queryClient) ?? new ShownChanges(queryClient);
  known.set(queryClient, shownChanges);
  return shownChanges;
}

/**
 * The changes of one cache that aren't settled yet. They lie on each answer in the order in which they were made, so
 * that one can be taken out from below the others.
 */
class ShownChanges {
  readonly #queryClient: QueryClient;
  readonly #unsaved = new Set<ShownChange>();
  readonly #layers = new Map<Query, Layer[]>();

  constructor(queryClient: QueryClient) {
    this.#queryClient = queryClient;
    queryClient.getQueryCache().subscribe((event) => this.#hear(event));
  }

  show(changes: readonly CacheChange[]): ShownChange {
    const change: ShownChange = { changes, isSaved: false };
    this.#unsaved.add(change);
    for (const query of this.#queryClient.getQueryCache().getAll()) this.#cover(query, change);
    return change;
  }

  keep(change: ShownChange, changes: readonly CacheChange[]): void {
    this.#unsaved.delete(change);
    change.changes = changes;
    change.isSaved = true;
    for (const query of this.#queryClient.getQueryCache().getAll()) {
      if (this.#layerOf(query, change)) this.#layAnew(query, change);
      else this.#cover(query, change);
      this.#forgetSettled(query);
    }
  }

  takeBack(change: ShownChange): void {
    this.#unsaved.delete(change);
    change.changes = [];
    for (const query of [...this.#layers.keys()]) {
      if (!this.#layerOf(query, change)) continue;
      this.#layAnew(query, change);
      this.#setLayers(
        query,
        this.#layersOf(query).filter((layer) => layer.change !== change),
      );
      this.#forgetSettled(query);
      // What was refused may rest on something that has changed at the service.
      query.invalidate();
    }
  }

  #cover(query: Query, change: ShownChange): void {
    if (!change.changes.some(({ answers }) => matchQuery(answers, query))) return;
    const layer: Layer = { change, before: undefined, after: undefined, isInNextAnswer: false };
    this.#setLayers(query, [...this.#layersOf(query), layer]);
    this.#write(query, lay(query, query.state.data, [layer]));
  }

  /** Lifts a change and what lies on it off the answer, and lays it back as it is now. */
  #layAnew(query: Query, change: ShownChange): void {
    const layers = this.#layersOf(query);
    const lifted = layers.slice(layers.findIndex((layer) => layer.change === change));
    this.#write(query, lay(query, lift(query.state.data, lifted), lifted));
  }

  #hear(event: QueryCacheNotifyEvent): void {
    const { query } = event;
    if (event.type === "removed") this.#layers.delete(query);
    if (event.type === "added") for (const change of this.#unsaved) this.#cover(query, change);
    if (event.type !== "updated" || !this.#layers.has(query)) return;
    const { action } = event;
    if (action.type === "fetch") {
      for (const layer of this.#layersOf(query))
        layer.isInNextAnswer = layer.change.isSaved && !isNextPage(query);
    }
    if (action.type === "success" && !action.manual) this.#layOnNewAnswer(query);
    this.#forgetSettled(query);
  }

  #layOnNewAnswer(query: Query): void {
    const layers = this.#layersOf(query).filter(({ isInNextAnswer }) => !isInNextAnswer);
    this.#setLayers(query, layers);
    const { data } = query.state;
    // A further page comes behind those that are shown, with the changes that lie on them.
    this.#write(query, lay(query, isNextPage(query) ? lift(data, layers) : data, layers));
  }

  /** A saved change is part of the answer, unless one below it may go or an answer without it may still come. */
  #forgetSettled(query: Query): void {
    if (query.state.fetchStatus !== "idle") return;
    const layers = this.#layersOf(query);
    const firstUnsaved = layers.findIndex(({ change }) => !change.isSaved);
    if (firstUnsaved !== 0) this.#setLayers(query, firstUnsaved < 0 ? [] : layers.slice(firstUnsaved));
  }

  #write(query: Query, data: unknown): void {
    const { data: shown, dataUpdatedAt, isInvalidated } = query.state;
    if (data === undefined || replaceEqualDeep(shown, data) === shown) return;
    // The answer is no newer for it.
    this.#queryClient.setQueryData(query.queryKey, data, { updatedAt: dataUpdatedAt });
    if (isInvalidated) query.invalidate();
  }

  #layersOf(query: Query): Layer[] {
    return this.#layers.get(query) ?? [];
  }

  #layerOf(query: Query, change: ShownChange): Layer | undefined {
    return this.#layersOf(query).find((layer) => layer.change === change);
  }

  #setLayers(query: Query, layers: Layer[]): void {
    if (layers.length > 0) this.#layers.set(query, layers);
    else this.#layers.delete(query);
  }
}

function lay(query: Query, answer: unknown, layers: readonly Layer[]): unknown {
  if (answer === undefined) return undefined;
  return layers.reduce<unknown>((before, layer) => {
    const changes = layer.change.changes.filter(({ answers }) => matchQuery(answers, query));
    layer.before = before;
    layer.after = changes.reduce((data, { update }) => update(data), before);
    return layer.after;
  }, answer);
}

function lift(answer: unknown, layers: readonly Layer[]): unknown {
  return layers.reduceRight<unknown>((data, { before, after }) => takeBack(data, before, after), answer);
}

export function isNextPage(query: Query): boolean {
  return query.state.fetchMeta?.fetchMore !== undefined;
}
