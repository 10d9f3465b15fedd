/*
 * Keeps a list of children on each parent and serves it in two shapes, chosen by the `formal`
 * flag. Handlers read and change `parent.students` directly, and the mappers turn an entry into
 * what the app expects, adding the parent's id. Parents can add and delete temporary students
 * here, while formal ones can just be listed, searched and made the default.
 */
import type { FormalStudent, TemporaryStudent } from '@/api/student'
import { EndpointGroup } from '../endpointGroup'
import { Refusal } from '../refusal'
import { nameOf } from '../rules/fields'
import { addParentFields, nextId, state, type Parent } from '../state'

interface Student {
  id: number
  name: string
  phone: string
  formal: boolean
  isDefault: boolean
  /** 1 boy, 0 girl. */
  sex?: number
}

interface Students {
  students: Student[]
}

/**
 * This tells the compiler about the field, and `addParentFields` below supplies its initial value;
 * each needs the other.
 */
declare module '../state' {
  interface Parent extends Students {}
}

// A function rather than a plain object, so that every call yields an array of its own.
addParentFields<Students>(() => ({ students: [] }))

/**
 * The parent's children. Formal students have an account for lessons; temporary ones were only entered by the parent, with name and
 * phone.
 */
export const students = new EndpointGroup('/parent')

/**
 * Eleven digits starting with 13 to 19; the anchors rule out spaces and country codes.
 */
const PHONE = /^1[3-9]\d{9}$/
const MAX_STUDENTS = 10

/**
 * Builds the answer from selected fields, with the default flag as 1 or 0 instead of a boolean.
 */
const formalOf = ({ id: parentId }: Parent, { id, name, phone, sex, isDefault }: Student): FormalStudent => ({
  id,
  username: `lm${id}`,
  nickname: name,
  phone,
  sex,
  isDefault: Number(isDefault),
  parentId,
  status: 0,
})

const temporaryOf = ({ id: parentId }: Parent, { id, name, phone }: Student): TemporaryStudent => ({ id, name, phone, parentId })

students.get('/getStudentByParentId', ({ parent }) =>
  parent.students.filter(({ formal }) => formal).map((student) => formalOf(parent, student)),
)

students.get('/getTemporaryStudent', ({ parent }) =>
  parent.students.filter(({ formal }) => !formal).map((student) => temporaryOf(parent, student)),
)

students.post<{ name: string; phone: string }>('/addTemporaryStudent', ({ parent, body }) => {
  const name = nameOf(body.name)
  if (!name || !PHONE.test(body.phone)) throw new Refusal('请填写正确的姓名和手机号码')
  // Formal students count towards the limit too: with 2 formal and 8 temporary ones, a further one
  // is refused.
  if (parent.students.length >= MAX_STUDENTS) throw new Refusal(`最多添加${MAX_STUDENTS}位学生`)
  const student = { id: nextId(), name, phone: body.phone, formal: false, isDefault: false }
  parent.students.push(student)
  return temporaryOf(parent, student)
})

students.post('/deleteTemporaryStudent', ({ parent, query }) => {
  // The id of a formal student, or an unknown one, leaves the list as it was and is not refused.
  parent.students = parent.students.filter(({ id, formal }) => formal || id !== Number(query.id))
})

students.post('/setStudentIsDefault', ({ parent, query }) => {
  // The search comes before any change, so a refusal keeps the previous default.
  const chosen = parent.students.find(({ id, formal }) => formal && id === Number(query.studentId))
  if (!chosen) throw new Refusal('没有找到这位学生')
  // Sets the flag on every student, which clears the old default and leaves exactly one.
  for (const student of parent.students) student.isDefault = student === chosen
})

/** Finds formal students of all accounts, by their exact name and phone. */
students.get('/goods/queryStudentList', ({ query }) =>
  state.parents.flatMap((owner) =>
    owner.students
      .filter(({ formal, name, phone }) => formal && name === query.name && phone === query.phone)
      .map((student) => formalOf(owner, student)),
  ),
)

/**
 * Replaces the whole list. The first child has the parent's own phone, and just one is the
 * default.
 */
export function demoStudents(parent: Parent) {
  parent.students = [
    { id: nextId(), name: '林小满', sex: 0, phone: parent.phone, formal: true, isDefault: true },
    { id: nextId(), name: '林小川', sex: 1, phone: '13800000001', formal: true, isDefault: false },
    { id: nextId(), name: '陈朵朵', sex: 0, phone: '13800000002', formal: false, isDefault: false },
  ]
}
