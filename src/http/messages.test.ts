/*
 * Checks, by tables of inputs and results, how failed replies of various shapes become toast
 * texts, and codes become numbers.
 */
import { expect, test } from 'vitest'
import { getBizErrorMessage, getHttpRejectMessage, normalizeBizCode, ShowMessage } from './messages'

// Only the first comma ends a prefix: "500,名字已存在,请换一个" keeps its second one. If nothing follows
// it, the whole text counts.
test.each([
  [{ msg: ' 失败 ' }, '失败'],
  [{ message: '失败' }, '失败'],
  [{}, '请求错误'],
  ['text', '请求错误'],
  [{ msg: 'x', data: '500,名字已存在,请换一个' }, '名字已存在,请换一个'],
  [{ msg: 'x', data: '已满, ' }, '已满,'],
  [{ msg: 'x', data: ' ' }, 'x'],
  [{ msg: 'x', data: { message: ' 内层 ' } }, '内层'],
  [{ msg: 'x', data: { message: 3 } }, 'x'],
])('the message of %j is "%s"', (body, text) => expect(getBizErrorMessage(body)).toBe(text))

// Code 2008 in the body outweighs HTTP 200. An `errMsg` gives way to the fallback.
test.each([
  [undefined, '保存失败'],
  ['出错了', '出错了'],
  [{ errMsg: 'request:fail' }, '保存失败'],
  [{ code: 500, msg: '余额不足' }, '余额不足'],
  [{ statusCode: 200, data: { code: 2008 } }, '登录已过期，请重新登录'],
  [{ statusCode: 500, data: { msg: '坏了' } }, '坏了'],
])('a toast about %j says %s', (error, text) => expect(getHttpRejectMessage(error, '保存失败')).toBe(text))

// `Number('')` is 0, a success code, so empty text must give undefined.
test.each([
  ['200', 200],
  [0, 0],
  ['', undefined],
  [null, undefined],
  ['x', undefined],
  [Infinity, undefined],
])('code %j counts as %j', (code, number) => expect(normalizeBizCode(code)).toBe(number))

// 418 has no entry in the table; 502 skips the shared ending.
test.each([
  [404, '请求出错(404)，请检查网络或联系管理员！'],
  [418, '连接出错(418)!，请检查网络或联系管理员！'],
  [502, '服务正在升级中，请稍后再试~'],
])('status %i reads %s', (status, text) => expect(ShowMessage(status)).toBe(text))
