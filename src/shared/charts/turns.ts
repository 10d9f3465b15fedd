let lastFrame = Promise.resolve()

/**
 * Resolves in the next animation frame that no other caller uses. As each chart is drawn in a frame of its own, the page can be scrolled
 * meanwhile.
 */
export const nextFreeFrame = () => (lastFrame = lastFrame.then(() => new Promise((resolve) => requestAnimationFrame(() => resolve()))))
