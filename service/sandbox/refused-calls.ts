/** What Linux calls a processor, and the numbers that its system calls have there. */
interface Processor {
  readonly name: number;
  readonly refused: readonly number[];
}

/**
 * Memory that belongs to no process, which nobody could count (memfd_create, memfd_secret, shmget), and the keys that
 * the service's user has signed in with (add_key, request_key, keyctl).
 */
const PROCESSORS: Readonly<Record<string, Processor>> = {
  x64: { name: 0xc000003e, refused: [319, 447, 29, 248, 249, 250] },
  arm64: { name: 0xc00000b7, refused: [279, 447, 194, 217, 218, 219] },
};

const CALL_AT = 0;
const PROCESSOR_AT = 4;
/** On x64 the same calls have a second set of numbers from here on. */
const SECOND_SET = 0x40000000;

const LOAD = 0x20;
const IF_EQUAL = 0x15;
const IF_AT_LEAST = 0x35;
const RETURN = 0x06;
const ALLOW = 0x7fff0000;
/** As if the system didn't know the call: programs then do without. */
const UNKNOWN_CALL = 0x00050000 | 38;

/** The system calls that shells must do without, as a filter for bubblewrap. Undefined for unknown processors. */
export function refusedCalls(architecture: string = process.arch): Buffer | undefined {
  const processor = PROCESSORS[architecture];
  if (!processor) return undefined;
  const { name, refused } = processor;
  // Each step is a code, how many steps to skip if so and if not, and a value. The last one refuses.
  const steps: [code: number, ifSo: number, ifNot: number, value: number][] = [
    [LOAD, 0, 0, PROCESSOR_AT],
    [IF_EQUAL, 0, refused.length + 3, name],
    [LOAD, 0, 0, CALL_AT],
    [IF_AT_LEAST, refused.length + 1, 0, SECOND_SET],
    ...refused.map((call, index): [number, number, number, number] => [
      IF_EQUAL,
      refused.length - index,
      0,
      call,
    ]),
    [RETURN, 0, 0, ALLOW],
    [RETURN, 0, 0, UNKNOWN_CALL],
  ];
  const filter = Buffer.alloc(steps.length * 8);
  for (const [index, [code, ifSo, ifNot, value]] of steps.entries()) {
    filter.writeUInt16LE(code, index * 8);
    filter.writeUInt8(ifSo, index * 8 + 2);
    filter.writeUInt8(ifNot, index * 8 + 3);
    filter.writeUInt32LE(value, index * 8 + 4);
  }
  return filter;
}
