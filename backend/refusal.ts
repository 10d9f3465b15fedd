/** Ends a request with an ordinary refusal that the app shows to the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}
