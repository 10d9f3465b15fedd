/*
 * Holds the table of banks and searches it by full or short name.
 */
import type { Bank } from '@/api/realName'

/**
 * The order of the rows matters, because the clearing number is made from the index: the first
 * bank gets 901100000000 and the last of the 24 gets 924100000000. Insert a bank at the end to
 * keep the other numbers.
 */
const NAMES: [bankCode: string, bankName: string, shortName: string][] = [
  ['ICBC', '中国工商银行', '工行'],
  ['ABC', '中国农业银行', '农行'],
  ['BOC', '中国银行', '中行'],
  ['CCB', '中国建设银行', '建行'],
  ['BOCO', '交通银行', '交行'],
  ['PSBC', '中国邮政储蓄银行', '邮储银行'],
  ['CMBCHINA', '招商银行', '招行'],
  ['ECITIC', '中信银行', ''],
  ['CEB', '中国光大银行', '光大银行'],
  ['HXB', '华夏银行', ''],
  ['CMBC', '中国民生银行', '民生银行'],
  ['CGB', '广发银行', ''],
  ['PINGAN', '平安银行', ''],
  ['CIB', '兴业银行', ''],
  ['SPDB', '上海浦东发展银行', '浦发银行'],
  ['CZB', '浙商银行', ''],
  ['BCCB', '北京银行', ''],
  ['SHB', '上海银行', ''],
  ['JSB', '江苏银行', ''],
  ['NJCB', '南京银行', ''],
  ['HZB', '杭州银行', ''],
  ['NBCB', '宁波银行', ''],
  ['CDB', '成都银行', ''],
  ['CSB', '长沙银行', ''],
]

/** The banks that money is paid out to. Their clearing numbers are made up. */
export const banks: Bank[] = NAMES.map(([bankCode, bankName, shortName], index) => ({
  bankName,
  shortName,
  bankCode,
  bankNo: `${901 + index}100000000`,
}))

/**
 * The short name is searched as well because it is often no part of the full name. An empty
 * keyword matches all banks.
 */
export const banksNamed = (keyword: string) => banks.filter(({ bankName, shortName }) => bankName.includes(keyword) || shortName?.includes(keyword))
