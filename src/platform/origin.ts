/** Where the page itself came from; the local services stand at the same origin. */
export const origin = location.origin
