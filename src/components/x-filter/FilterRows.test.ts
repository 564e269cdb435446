import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import FilterRows from './FilterRows.vue'

interface Call { answer(names: string[]): Promise<unknown>, fail(): Promise<unknown> }

/** A store section whose server answers when the test says so. */
function storeSection() {
  const calls: Call[] = []
  const source = () => new Promise<never>((resolve, reject) => calls.push({
    answer(names) {
      const datasource = names.map((fullname, index) => ({ sid: index + 1, fullname }))
      resolve({ type: 'normal', data: { datasource } } as never)
      return flushPromises()
    },
    fail() {
      reject(new ApiResult('error'))
      return flushPromises()
    },
  }))
  const section = mount(FilterRows, {
    props: {
      title: '仓库', source, query: {}, idField: 'sid', textField: 'fullname',
      all: { sid: -1, fullname: '全部' }, modelValue: '-1', reShow: true,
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
  await section.get('.x-retry button').trigger('click')
  await calls[1]!.answer(['总仓'])
  expect(chips()).toEqual(['全部', '总仓'])

  await reopen()
  await calls[2]!.fail()
  expect(chips()).toEqual(['全部', '总仓'])
  expect(feedback.notice.text).toBe('网络错误')
})
