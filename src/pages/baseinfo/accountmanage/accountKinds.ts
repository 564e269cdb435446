/** The three kinds of accounts. All stand in one tree, each kind below its `root`; fees and income share one. */
export const accountKinds = [
  { name: '账户', title: '账户列表', bastype: 'bank', root: '0000100002', editor: 'editaccount' },
  { name: '费用', title: '费用列表', bastype: 'fee', root: '00004', editor: 'editfee' },
  { name: '收入', title: '收入列表', bastype: 'otherincome', root: '00004', editor: 'editincome' },
] as const

export type AccountKind = typeof accountKinds[number]
