const DAY = 24 * 3600000

/** Whether to show the video for the Spring Festival of 2021: once a day during the festival. */
export const greets = (now: number, lastWatched: number) =>
  now >= new Date(2021, 1, 11).getTime() && now <= new Date(2021, 1, 16).getTime() && now - lastWatched >= DAY
