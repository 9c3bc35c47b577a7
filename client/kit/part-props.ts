/** The properties of a headless part whose classes are a plain text, so that the kit's own can be merged with them. */
export type PartProps<Props> = Omit<Props, "className"> & { className?: string | undefined };
