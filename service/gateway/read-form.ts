/** The fields that a page's form sends. A body of another kind has none of them. */
export function readForm(request: { formData(): Promise<FormData> }): Promise<FormData> {
  return request.formData().catch(() => new FormData());
}
