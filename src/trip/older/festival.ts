const DAY = 24 * 3600000

/** Whether the home greets with the film of the Spring Festival of 2021: once a day, while that lasts. */
export const greets = (now: number, lastWatched: number) =>
  now >= new Date(2021, 1, 11).getTime() && now <= new Date(2021, 1, 16).getTime() && now - lastWatched >= DAY
