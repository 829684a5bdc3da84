import { expect, it, vi } from 'vitest'
import { newRating, pictureKeys } from './review'

vi.mock('@/platform/runtime', () => ({ origin: '' }))
vi.mock('@/shell/api/request', () => ({}))

it('gives every picture a key of its own and keeps it with its product', () => {
  const picture = { path: 'blob:1', name: 'cat.photo.png', blob: new Blob() }
  const ratings = [2, 0, 3].map(count => ({ ...newRating({} as never), pictures: Array(count).fill(picture) }))
  const keys = pictureKeys(ratings)
  expect(keys.map(own => own.length)).toEqual([2, 0, 3])
  expect(new Set(keys.flat()).size).toBe(5)
  // folder by minute and milliseconds, then a number on both sides of the same stamp
  for (const key of keys.flat())
    expect(key).toMatch(/^Upload\/Image\/ProductReviews\/\d{14,15}\/(\d{1,4})20\d{12,13}\1\.png$/)
})
