/** If several dialogs of the home page are open, only the one with the highest priority is visible. The next one appears when it closes. */
export const dialogPriorities = { region: 1, pendingInfo: 2, signIn: 3, guide: 4, update: 5 }
