import { expect, test } from 'vitest'
import { Lost } from './errors'
import { forgetDoubts, once } from './once'

/** A server that takes orders, and the network to it, which loses answers and questions while it is down. */
function shop() {
  const made: string[] = []
  const state = { losesAnswers: false, losesQuestions: false }
  const lost = () => {
    throw new Lost('lost')
  }
  return {
    ...{ made, state },
    send: async (goods: string) => {
      made.push(goods)
      return state.losesAnswers ? lost() : `${goods} ordered`
    },
    find: async (before: number) => (state.losesQuestions ? lost() : made.length > before ? 'found' : undefined),
  }
}

test('a command whose answer got lost is carried out once, whoever sends it again', async () => {
  const { made, state, send, find } = shop()
  const order = (goods: string) => {
    const before = made.length
    return once(
      'order',
      () => send(goods),
      () => find(before),
    )
  }
  expect(await order('tea')).toBe('tea ordered')

  state.losesAnswers = true
  expect(await order('rice')).toBe('found')

  // nobody can say what has become of it, so the next try asks before it sends
  state.losesQuestions = true
  await expect(order('milk')).rejects.toThrow('lost')
  await expect(order('milk')).rejects.toThrow('lost')
  Object.assign(state, { losesAnswers: false, losesQuestions: false })
  expect(await order('milk')).toBe('found')
  expect(made).toEqual(['tea', 'rice', 'milk'])
  expect(await order('milk')).toBe('milk ordered')
})

test('a doubt ends with the person whose command it was', async () => {
  const { made, state, send, find } = shop()
  Object.assign(state, { losesAnswers: true, losesQuestions: true })
  const order = () =>
    once(
      'order',
      () => send('tea'),
      () => find(0),
    )
  await expect(order()).rejects.toThrow('lost')
  forgetDoubts()
  Object.assign(state, { losesAnswers: false, losesQuestions: false })
  expect(await order()).toBe('tea ordered')
  expect(made).toHaveLength(2)
})
