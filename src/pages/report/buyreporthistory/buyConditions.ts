/** The conditions that the drawer of a purchase list can set, with nothing chosen. */
export const buyChoices = {
  ifsettled: '-1', billtypes: '-1', sid: '-1', sinoutid: '-1', cid: '-1',
  sfullname: '', sinoutfullname: '', did: '', dnode: '', dfullname: '', cfullname: '',
}

/** All conditions of a purchase list. */
export const buyConditions = {
  ...buyChoices, keywords: '', begindate: '', enddate: '', gfullname: '', isgift: '-1', billcode: '', remark: '', ifred: 'false', billtype: '2101',
  gid: '', gnode: '', cnode: '', snode: '', bill501: true, bill502: true, bill503: true, dealsfullname2: '', brandname: '',
  creatorfullname: '', postorfullname: '', pagetype: 'erp', usedeal1: 0, usedeal2: 0, usedeal3: 0, dealsfullname: '', deal1id: '', deal2id: '',
}
