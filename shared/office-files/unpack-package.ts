import { type UnzipFileInfo, unzip } from "fflate";

/** A small package can unpack to more than a window holds. Real ones stay far below, but for their films. */
export const MAX_UNPACKED_BYTES = 256 * 1024 * 1024;

/** What a package holds, by path: "ppt/presentation.xml". */
export type PackageParts = ReadonlyMap<string, Uint8Array>;

/**
 * The parts of an office document, which is a zip archive. Parts that aren't wanted are neither unpacked nor counted.
 * What an archive says of its sizes may be wrong: no part is unpacked beyond that.
 */
export function unpackPackage(
  archive: Uint8Array,
  isWanted: (path: string) => boolean = () => true,
): Promise<PackageParts> {
  return new Promise((resolve, reject) => {
    let unpackedBytes = 0;
    const filter = ({ name, size, originalSize }: UnzipFileInfo) => {
      if (!isWanted(name)) return false;
      // Parts that are stored as they are have the first size, and many can name the same bytes.
      unpackedBytes += Math.max(size, originalSize);
      if (unpackedBytes > MAX_UNPACKED_BYTES) throw new Error("The package is too large to be shown");
      return true;
    };
    unzip(archive, { filter }, (error, parts) => {
      if (error) reject(error);
      else resolve(new Map(Object.entries(parts)));
    });
  });
}
