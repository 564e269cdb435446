/** The conditions that the drawer of a sales list can set, with nothing chosen. */
export const saleChoices = {
  billtypes: '-1', ifsettled: '-1', postedstatus: '-1', cid: '', sid: '', sinoutid: '',
  gid: '', gnode: '', gfullname: '', gnames: '', did: '', dfullname: '', dnode: '', brandid: '', keywords: '',
}

/** All conditions of a sales list. */
export const saleConditions = {
  ...saleChoices, begindate: '', enddate: '', cfullname: '', bfullname: '', sfullname: '', billtype: '2001',
  bid: '', pnode: '', deal1id: '', deal2id: '', cancelorder: 'false',
}
