/** Whatever can be chosen looks the same: a frame and a light ground of the area's colour. */
export const option = (isChosen: boolean) =>
  isChosen ? 'bg-ride/6 ring-1.5 ring-ride ring-inset font-medium' : 'bg-page'
