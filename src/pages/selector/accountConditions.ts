const common = { showtree: false, onlyshowscoped: false, showstopstatus: '2' }

/** The accounts that hold the company's money. */
export const payingAccounts = { ...common, root: '00000', underpnode: '0000100001,0000100002', jd: -1 }

/** Types of fees and of income; `jd` tells them apart. */
export const feeTypes = { ...common, root: '00004', underpnode: '', ifinnerused: '0' }
