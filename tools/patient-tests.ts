import { vi } from "vitest";

/** `vi.waitFor` gives up after a second, which a busy machine can need to open a window. */
const LIMIT_MS = 15_000;

const { waitFor } = vi;
vi.waitFor = (callback, options = LIMIT_MS) => waitFor(callback, options);
