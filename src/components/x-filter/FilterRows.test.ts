import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { ApiResult } from '@/services/ApiResult'
import FilterRows from './FilterRows.vue'

interface Query { reportparam: { pagerow: number } }
interface Call { query: Query, answer(names: string[], rowcount?: number): Promise<unknown>, fail(): Promise<unknown> }

/** A store section whose server answers when the test says so. */
function storeSection(modelValue = '-1') {
  const calls: Call[] = []
  const source = (query: object) => new Promise<never>((resolve, reject) => calls.push({
    query: query as Query,
    answer(names, rowcount = names.length) {
      const datasource = names.map((fullname, index) => ({ sid: index + 1, fullname }))
      resolve({ type: 'normal', data: { datasource, rowcount } } as never)
      return flushPromises()
    },
    fail() {
      reject(new ApiResult('error'))
      return flushPromises()
    },
  }))
  const section = mount(FilterRows, {
    props: {
      title: '仓库', source, query: { reportparam: { pagerow: 20 } }, idField: 'sid', textField: 'fullname',
      all: { sid: -1, fullname: '全部' }, modelValue, reShow: true,
    },
  })
  const chips = () => section.findAll('.x-drawer__list__item').map(chip => chip.text())
  const reopen = async () => {
    await section.setProps({ reShow: false })
    await section.setProps({ reShow: true })
  }
  return { section, calls, chips, reopen }
}

test('each opening asks once, and only the latest question is answered', async () => {
  const { calls, chips, reopen } = storeSection()
  expect(calls).toHaveLength(1)
  await reopen()
  await calls[1]!.answer(['总仓', '新店'])
  await calls[0]!.answer(['总仓'])
  expect(chips()).toEqual(['全部', '总仓', '新店'])
})

test('a failure is told, never shown as an empty list, and mended by a tap', async () => {
  const { section, calls, chips, reopen } = storeSection()
  await calls[0]!.fail()
  expect(chips()).toEqual([])
  await section.get('.x-drawer__list__state').trigger('click')
  await calls[1]!.answer(['总仓'])
  expect(chips()).toEqual(['全部', '总仓'])

  await reopen()
  await calls[2]!.fail()
  expect(chips()).toEqual(['全部', '总仓'])
  expect(section.text()).toContain('加载失败')
})

test('a store beyond the first page can be reached, and stays in sight while it is chosen', async () => {
  const names = Array.from({ length: 60 }, (_, index) => `分店${index + 1}`)
  const { section, calls, chips, reopen } = storeSection()
  await calls[0]!.answer(names.slice(0, 20), 60)
  await section.get('.x-drawer__list__more').trigger('click')
  await calls[1]!.answer(names)
  expect(chips()).toHaveLength(61)

  await section.findAll('.x-drawer__list__item')[45]!.trigger('click')
  expect(section.emitted('update:modelValue')).toEqual([['45']])
  await section.setProps({ modelValue: '45' })
  await section.get('.x-drawer__list__more').trigger('click')
  expect(chips().slice(-2)).toEqual(['分店20', '分店45'])

  // Asked for a page again, the choice would vanish from the list.
  await reopen()
  expect(calls[2]!.query.reportparam.pagerow).toBeGreaterThan(60)
})
