/**
 * What a part of a long list measures before it was seen, for one with `content-visibility: auto`. Browsers before 2022
 * don't know "auto" and take the first value.
 */
export const sizeUnseen = (height: string) => ({
  containIntrinsicSize: [height, `auto ${height}`] as unknown as string,
})
