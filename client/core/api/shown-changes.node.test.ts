/*
 * Tests changes that show in the cache before they are saved, without any view. Most of the work
 * is done by `openList`, which puts a list in a cache of its own and hands out changes and reads
 * that stay open until the test settles them. The order in which a test settles them is its actual
 * subject: refusals, saves and late answers cross each other, and `shown` tells what is left.
 */
import { InfiniteQueryObserver, QueryClient } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { type CacheChange, recordChange } from "./cache-changes";
import { apiQueryKey } from "./query-keys";
import { saveShownAtOnce } from "./shown-changes";

interface Item {
  readonly id: string;
  readonly title?: string;
}

const LIST = ["list"];

/**
 * The executor runs at once, so both placeholders are replaced before the functions are returned.
 */
function later<Value>() {
  let resolve: (value: Value) => void = () => {};
  let reject: (reason: Error) => void = () => {};
  const promise = new Promise<Value>((resolvePromise, rejectPromise) => {
    resolve = resolvePromise;
    reject = rejectPromise;
  });
  return { promise, resolve, reject };
}

/** A cached list, and a service whose answers come when the test says so. */
function openList(...items: Item[]) {
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  cache.setQueryData(LIST, items);
  const change = (update: (items: Item[], answer?: Item) => Item[]) => {
    const { promise, resolve, reject } = later<Item>();
    const changesOf = (answer?: Item): CacheChange[] => [
      { answers: { queryKey: LIST }, update: (items) => update(items as Item[], answer) },
    ];
    // Runs up to the call of `save` without a pause, so the change shows as soon as this returns.
    // The caught promise settles after the change was kept or taken back, which is why tests await
    // it before they look.
    const saved = saveShownAtOnce(cache, changesOf, () => promise).catch(() => undefined);
    return {
      save: (answer: Item = { id: "answer" }) => {
        resolve(answer);
        return saved;
      },
      fail: () => {
        reject(new Error("refused"));
        return saved;
      },
    };
  };
  return {
    cache,
    shown: () => cache.getQueryData<Item[]>(LIST)?.map(({ id, title }) => title ?? id),
    remove: (removed: string) => change((items) => items.filter(({ id }) => id !== removed)),
    rename: (title: string) => change((items) => items.map((item) => ({ ...item, title }))),
    // At first there is no answer and the draft is added; once saved, the update runs again with
    // the service's record in its place.
    add: (draft: Item) => change((items, answer = draft) => [...items, answer]),
    /** Asks the service again; its answer comes with the returned function. */
    read: () => {
      const { promise, resolve } = later<Item[]>();
      const read = cache.fetchQuery({ queryKey: LIST, queryFn: () => promise });
      return (...answer: Item[]) => {
        resolve(answer);
        return read;
      };
    },
  };
}

const [a, b, c] = [{ id: "a" }, { id: "b" }, { id: "c" }];

test("a refused change alone is taken back", async () => {
  const { cache, shown, remove } = openList(a, b);
  const removal = remove("a");
  expect(shown()).toEqual(["b"]);
  // Written past the recorded change, which knows only `[a, b]` before and `[b]` after. Taking it
  // back must return `a` without losing `c`.
  cache.setQueryData<Item[]>(LIST, (items = []) => [...items, c]);
  await removal.fail();
  expect(shown()).toEqual(["a", "b", "c"]);
});

test.each([
  ["both are refused, the first one first", ["first", "second"], [], "a"],
  ["both are refused, the second one first", ["second", "first"], [], "a"],
  ["the first one alone is refused", ["first"], ["second"], "Second"],
  ["the second one alone is refused", ["second"], ["first"], "First"],
] as const)("of two names one is left when %s", async (_, refused, saved, left) => {
  const { shown, rename } = openList(a);
  const changes = { first: rename("First"), second: rename("Second") };
  // A saved `Second` stays recorded while `First` below it is open: if `First` is refused, it is
  // lifted off and laid on `a` again. A saved `First` has nothing open below it and becomes part
  // of the answer, to which a refused `Second` returns.
  for (const name of saved) await changes[name].save();
  expect(shown()).toEqual(["Second"]);
  for (const name of refused) await changes[name].fail();
  expect(shown()).toEqual([left]);
});

test("an answer from before the change doesn't hide it, whether it comes before or after the change is saved", async () => {
  const { shown, remove, read } = openList(a, b);
  const removal = remove("a");
  await read()(a, b, c);
  expect(shown()).toEqual(["b", "c"]);
  // Asked for before the save, so its answer may lack the removal. The saved change is therefore
  // kept until this read has ended.
  const late = read();
  await removal.save();
  await late(a, b, c);
  expect(shown()).toEqual(["b", "c"]);
  // Asked for after the change was saved, an answer is right as it is.
  await read()(a, b);
  expect(shown()).toEqual(["a", "b"]);
});

test("a refused change goes from an answer that came meanwhile", async () => {
  const { shown, remove, read } = openList(a, b);
  const removal = remove("a");
  // The new answer becomes the state to return to, so the refusal brings back `a` but not `b`,
  // which the service no longer lists.
  await read()(a, c);
  await removal.fail();
  expect(shown()).toEqual(["a", "c"]);
});

test("a list that is read for the first time while a change is saved has the change in it", async () => {
  const { cache, shown, remove, read } = openList();
  // Removes the query itself, so the removal finds nothing to lie on. It is laid on the query when
  // the read creates it, and shows once there is data.
  cache.clear();
  const removal = remove("a");
  await read()(a, b);
  expect(shown()).toEqual(["b"]);
  await removal.fail();
  expect(shown()).toEqual(["a", "b"]);
});

test("a new record gets the id that the service gave it", async () => {
  const { shown, add, rename } = openList(a);
  const addition = add({ id: "draft" });
  const renaming = rename("New");
  await addition.save({ id: "real" });
  // Both titles read `New`, whichever id lies beneath. Only the refused renaming below uncovers
  // that `draft` has become `real`.
  expect(shown()).toEqual(["New", "New"]);
  await renaming.fail();
  expect(shown()).toEqual(["a", "real"]);
});

test("a change in a long list is taken back after its next page was read", async () => {
  const cache = new QueryClient();
  const pages = [[a, b], [c]];
  const observer = new InfiniteQueryObserver(cache, {
    queryKey: ["get", "/users", { paged: true }],
    queryFn: async ({ pageParam }: { pageParam: number }) => ({ data: pages[pageParam] ?? [] }),
    initialPageParam: 0,
    getNextPageParam: (_, all) => (all.length < pages.length ? all.length : undefined),
  });
  const end = observer.subscribe(() => {});
  await expect.poll(() => observer.getCurrentResult().hasNextPage).toBe(true);
  const shown = () => observer.getCurrentResult().data?.pages.map(({ data }) => data.map(({ id }) => id));

  const { promise, reject } = later<void>();
  // The key names no parameters, so it also matches the paged list; null removes the record.
  const removal = recordChange(apiQueryKey("get", "/users"), "a", () => null);
  const saved = saveShownAtOnce(
    cache,
    () => [removal],
    () => promise,
  );
  // The client appends `c` to pages that already lack `a`. The removal is lifted off first and
  // then laid on again; otherwise the state to return to would lack `a` as well.
  await observer.fetchNextPage();
  expect(shown()).toEqual([["b"], ["c"]]);
  reject(new Error("refused"));
  await expect(saved).rejects.toThrow("refused");
  expect(shown()).toEqual([["a", "b"], ["c"]]);
  end();
});
