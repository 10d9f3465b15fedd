/** Several dialogs of the home tab can be due at once: the highest is seen, the others wait for it to go. */
export const ranks = { region: 1, pendingInfo: 2, signIn: 3, guide: 4, update: 5 }
