import type { ServedRelease } from "@/shared/releases/served-release";
import { fetchServedRelease, isChannel } from "./fetch-served-release";
import { isReleaseCandidateSelected } from "./served-channel";

/** All tabs of a browser together ask this seldom for one channel. */
export const SERVED_RELEASE_FRESH_MS = 300_000;

const CACHE_KEY = "korvel-served-release";

interface ServedReleaseCacheEntry {
  /** When the check began. */
  readonly checkedAt: number;
  /** The version of the page that made the check. */
  readonly requestingVersion: string;
  /** Null until the answer has come. */
  readonly servedVersion: string | null;
  readonly servedChannel: ServedRelease["channel"] | null;
}

type CacheStorage = Pick<Storage, "getItem" | "setItem">;

/** Asks which build is served on the selected channel, and shares the answer with the other tabs. */
export class ServedReleaseChecker {
  private readonly requestingVersion: string;
  private readonly fetchRelease: typeof fetchServedRelease;
  private readonly now: () => number;
  private readonly storage: CacheStorage | null;
  private selectedRc = isReleaseCandidateSelected();
  private inFlightCheck: Promise<ServedRelease | null> | null = null;
  /** Stands in where the page has no storage, or no room in it. */
  private inMemoryCache: ServedReleaseCacheEntry | null = null;

  constructor(
    requestingVersion: string,
    fetchRelease = fetchServedRelease,
    now = Date.now,
    storage: CacheStorage | null = availableStorage(),
  ) {
    this.requestingVersion = requestingVersion;
    this.fetchRelease = fetchRelease;
    this.now = now;
    this.storage = storage;
  }

  /** Null where nothing can be said yet: another page has only just asked. */
  async getServedRelease(): Promise<ServedRelease | null> {
    if (this.selectedRc !== isReleaseCandidateSelected()) {
      this.selectedRc = isReleaseCandidateSelected();
      this.reset();
    }
    if (this.inFlightCheck) return this.inFlightCheck;
    const entry = this.readCache();
    if (entry && this.isFresh(entry)) return this.releaseOf(entry);

    const check = this.check(entry, this.selectedRc).finally(() => {
      if (this.inFlightCheck === check) this.inFlightCheck = null;
    });
    this.inFlightCheck = check;
    return check;
  }

  reset(): void {
    this.inMemoryCache = null;
    this.inFlightCheck = null;
  }

  readCache(): ServedReleaseCacheEntry | null {
    try {
      const entry: unknown = JSON.parse(this.storage?.getItem(cacheKey(this.selectedRc)) ?? "null");
      return isCacheEntry(entry) ? entry : this.inMemoryCache;
    } catch {
      return this.inMemoryCache;
    }
  }

  /** An answer for a channel that the page has left meanwhile is dropped. */
  writeCache(entry: ServedReleaseCacheEntry, isReleaseCandidate: boolean): void {
    if (isReleaseCandidate !== isReleaseCandidateSelected()) return;
    this.inMemoryCache = entry;
    try {
      this.storage?.setItem(cacheKey(isReleaseCandidate), JSON.stringify(entry));
    } catch {
      // This page remembers it all the same.
    }
  }

  private async check(
    old: ServedReleaseCacheEntry | null,
    isReleaseCandidate: boolean,
  ): Promise<ServedRelease> {
    const isOwn = old?.requestingVersion === this.requestingVersion;
    const entry = {
      checkedAt: this.now(),
      requestingVersion: this.requestingVersion,
      servedVersion: isOwn ? old.servedVersion : null,
      servedChannel: isOwn ? old.servedChannel : null,
    };
    // At once, so that no other tab asks too.
    this.writeCache(entry, isReleaseCandidate);
    const release = await this.fetchRelease(isReleaseCandidate);
    this.writeCache(
      { ...entry, servedVersion: release.version, servedChannel: release.channel },
      isReleaseCandidate,
    );
    return release;
  }

  /** A clock that was set back doesn't keep an entry fresh. */
  private isFresh({ checkedAt }: ServedReleaseCacheEntry): boolean {
    const now = this.now();
    return checkedAt <= now && now < checkedAt + SERVED_RELEASE_FRESH_MS;
  }

  /** A tab of an older build may have asked before this page's build was out: its answer counts only if it names it. */
  private releaseOf(entry: ServedReleaseCacheEntry): ServedRelease | null {
    const { requestingVersion, servedVersion, servedChannel } = entry;
    const isMeant = requestingVersion === this.requestingVersion || servedVersion === this.requestingVersion;
    if (!isMeant || !servedVersion) return null;
    return { version: servedVersion, channel: servedChannel ?? "stable" };
  }
}

const cacheKey = (isReleaseCandidate: boolean) => (isReleaseCandidate ? `${CACHE_KEY}:rc` : CACHE_KEY);

function availableStorage(): Storage | null {
  try {
    return window.localStorage;
  } catch {
    // A browser may refuse it to the page.
    return null;
  }
}

function isCacheEntry(value: unknown): value is ServedReleaseCacheEntry {
  if (typeof value !== "object" || value === null) return false;
  const { checkedAt, requestingVersion, servedVersion, servedChannel } =
    value as Partial<ServedReleaseCacheEntry>;
  if (!Number.isFinite(checkedAt) || typeof requestingVersion !== "string") return false;
  if (servedVersion === null) return servedChannel === null;
  return typeof servedVersion === "string" && (servedChannel === null || isChannel(servedChannel));
}
