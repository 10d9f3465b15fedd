let lastTurn = Promise.resolve()

/** Each caller gets a frame of its own, so that a page of many charts keeps scrolling while they are drawn. */
export const nextFreeFrame = () => (lastTurn = lastTurn.then(() => new Promise((resolve) => requestAnimationFrame(() => resolve()))))
