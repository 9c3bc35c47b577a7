/**
 * The form of JSON in which an answer says once what stands in it many times, such as the people with access to each
 * canvas of a list. Clients that ask for it get it where it is shorter.
 */
export const WITH_PARTS = "application/json; parts=once";

/** An answer in that form. */
export interface AnswerWithParts {
  /** In the place of a part stands a text: this mark, which is another one in each answer, and the part's number. */
  readonly mark: string;
  readonly parts: readonly unknown[];
  readonly answer: unknown;
}

/** Lets `json()` answer as if everything had been written out. */
export function withPartsInPlace(response: Response): Response {
  if (response.headers.get("Content-Type") !== WITH_PARTS) return response;
  const headers = new Headers(response.headers);
  // The client reads answers without a length as text.
  if (!headers.has("Content-Length")) headers.set("Content-Length", "1");
  const { status, statusText } = response;
  const whole = new Response(response.body, { status, statusText, headers });
  whole.json = async () => putPartsInPlace(JSON.parse(await whole.text()) as AnswerWithParts);
  return whole;
}

/** Each part is one object wherever it stands. */
export function putPartsInPlace({ mark, parts, answer }: AnswerWithParts): unknown {
  const whole = new Map<number, unknown>();
  const partAt = (place: number) => {
    if (!whole.has(place)) whole.set(place, fill(parts[place]));
    return whole.get(place);
  };
  const fill = (value: unknown): unknown => {
    if (typeof value === "string" && value.startsWith(mark)) return partAt(Number(value.slice(mark.length)));
    if (Array.isArray(value)) return value.map(fill);
    if (typeof value !== "object" || value === null) return value;
    const record = value as Record<string, unknown>;
    for (const key in record) record[key] = fill(record[key]);
    return record;
  };
  return fill(answer);
}
