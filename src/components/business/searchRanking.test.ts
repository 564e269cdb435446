/*
 * Checks the search from prepared candidates to the split name. Each list of names goes through
 * `toCandidates` first, because `rankMatches` relies on that sorting where two names match at the
 * same place.
 */
import { expect, it } from 'vitest'
import { isUsable, rankMatches, splitMatch, toCandidates } from './searchRanking'

it.each([
  ['ab', ['Xab', 'ab', 'aXb', 'cab', 'abz'], ['ab', 'abz', 'cab', 'Xab']],
  ['AB', ['ab', 'aab'], ['ab', 'aab']],
  ['a b', ['a big b', 'ba', 'a b'], ['a b', 'a big b']],
  [' ', ['b', '', 'a'], ['a', 'b']],
  ['(一.', ['店(一.二)', '店一二'], ['店(一.二)']],
  ['', ['a'], []],
  ['b', ['ab', 'AB', 'ab'], ['ab', 'AB', 'ab']],
])('the search for "%s" in %j finds %j', (keyword, names, found) => {
  // For "ab", "abz" matches at 0 and both "cab" and "Xab" at 1, where the lowered names decide:
  // "cab" before "xab".
  expect(rankMatches(toCandidates(names.map(fullname => ({ fullname }))), keyword).map(entry => entry.fullname)).toEqual(found)
})

it('splits a name around the first match, whatever its case', () => {
  expect(splitMatch('AbC abc', 'bc')).toEqual(['A', 'bC', ' abc'])
})

it('offers only records that are not deleted and stand below the node', () => {
  // The last record has no `tnode`, which counts as empty text: it fails below "00001" but passes
  // without a node.
  const dealers = [{ flag: 0, tnode: '0000100002' }, { flag: 1, tnode: '0000100002' }, { flag: 0, tnode: '00002' }, { flag: 0 }]
  expect(dealers.map(dealer => isUsable(dealer, '00001'))).toEqual([true, false, false, false])
  expect(isUsable({ flag: 0 })).toBe(true)
})
