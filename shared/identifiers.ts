const DIGITS = "0123456789abcdefghjkmnpqrstvwxyz";

/** The newest identifier's millisecond, and how many were made before it in the same one (its last 12 bits). */
let newest = 0n;

/**
 * A new identifier such as "memo_01h455vb4pex5vsknk084sn02q": its prefix tells the kind of record. The rest is a UUID
 * of version 7 to the base of 32, so that later ones sort after earlier ones.
 */
export function createId(prefix: string): string {
  const now = BigInt(Date.now()) << 12n;
  newest = now > newest ? now : newest + 1n;
  const [random = 0n] = crypto.getRandomValues(new BigUint64Array(1));
  const time = ((newest >> 12n) << 16n) | (7n << 12n) | (newest & 0xfffn);
  const uuid = (time << 64n) | (2n << 62n) | BigInt.asUintN(62, random);
  const digits = uuid.toString(DIGITS.length).padStart(26, "0");
  return `${prefix}_${digits.replace(/./g, (digit) => DIGITS.charAt(Number.parseInt(digit, DIGITS.length)))}`;
}
