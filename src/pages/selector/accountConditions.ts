const common = { showtree: false, onlyshowscoped: false, showstopstatus: '2' }

/** Lists the accounts that hold the company's money. */
export const payingAccounts = { ...common, root: '00000', underpnode: '0000100001,0000100002', jd: -1 }

/** Lists types of fees or of income: the caller adds `jd`, which says which of the two. */
export const feeTypes = { ...common, root: '00004', underpnode: '', ifinnerused: '0' }
