/** Throw it to refuse a request. The app shows the message to the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}
