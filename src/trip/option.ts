/** The classes of an option in a group: the chosen one has a frame and a light background. */
export const option = (isChosen: boolean) =>
  isChosen ? 'bg-ride/6 ring-1.5 ring-ride ring-inset font-medium' : 'bg-page'
