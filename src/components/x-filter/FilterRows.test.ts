/*
 * Checks how a section of the filter drawer loads its rows, against a fake service whose calls the
 * test answers or fails by hand. This lets answers arrive in any order. `storeSection` mounts the
 * section already open, so the first call is made at once, and `reopen` causes each further one.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { fakeService } from '@/services/fakeService'
import { FilterSources } from '@/services/FilterSources'
import FilterRows from './FilterRows.vue'

const stores = (...names: string[]) => ({ datasource: names.map((fullname, index) => ({ sid: index + 1, fullname })) })

/** The section with the company's stores, in a filter drawer that was just opened. */
function storeSection() {
  // Has to come before mounting, as the section asks for its rows right then.
  const calls = fakeService()
  const section = mount(FilterRows, {
    props: {
      title: '仓库', source: FilterSources.stock, query: {}, idField: 'sid', textField: 'fullname',
      all: { sid: -1, fullname: '全部' }, modelValue: '-1', reShow: true,
    },
  })
  const chips = () => section.findAll('.x-drawer__list__item').map(chip => chip.text())
  const reopen = async () => {
    // Two separate updates, each awaited: set together, the section would see no change of
    // `reShow`.
    await section.setProps({ reShow: false })
    await section.setProps({ reShow: true })
  }
  return { section, calls, chips, reopen }
}

test('each opening asks for the rows once, and only the answer to the latest call counts', async () => {
  const { calls, chips, reopen } = storeSection()
  expect(calls).toHaveLength(1)
  await reopen()
  await calls[1]!.answer(stores('总仓', '新店'))
  // The older answer arrives last and lacks "新店"; if it counted, that store would vanish from the
  // chips.
  await calls[0]!.answer(stores('总仓'))
  expect(chips()).toEqual(['全部', '总仓', '新店'])
})

test('rows that fail to load show a button to try again, and rows that are there stay when loading them again fails', async () => {
  const { section, calls, chips, reopen } = storeSection()
  await calls[0]!.fail()
  // Even "全部" is missing while there are no rows to choose from.
  expect(chips()).toEqual([])
  await section.get('.x-retry button').trigger('click')
  await calls[1]!.answer(stores('总仓'))
  expect(chips()).toEqual(['全部', '总仓'])

  await reopen()
  await calls[2]!.fail()
  expect(chips()).toEqual(['全部', '总仓'])
  // As the old rows stay in sight, the failure is told by a notice.
  expect(feedback.notice.text).toBe('网络错误')
})
