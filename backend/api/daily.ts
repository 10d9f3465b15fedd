/*
 * Connects the daily sign-in and the reward tasks with their rules. A task takes two requests: it
 * is first reported as done, then claimed for its coins.
 */
import type { SignStatus, TaskConfig } from '@/api/parent'
import { EndpointGroup } from '../endpointGroup'
import { today } from '../rules/ledger'
import { signInToday, signStatusOn } from '../rules/signIns'
import { findLearner } from '../rules/studyRecord'
import { claimTask, reportTaskById, tasksOf } from '../rules/tasks'

/** The daily sign-in and the reward tasks. */
export const daily = new EndpointGroup('/parent')

// The learner can be named in the query, and findLearner decides whom this parent gets.
daily.get('/getSignStatus', ({ parent, query }): SignStatus => signStatusOn(today(), findLearner(parent, query.parentId).signIns))
daily.get('/doSign', ({ parent }) => signInToday(parent))

daily.get('/getTaskConfig', ({ parent }): TaskConfig => tasksOf(parent))
// Only the task id is passed on. A status in the body has no effect.
daily.post<{ taskId: number }>('/updateTaskStatus', ({ parent, body }) => reportTaskById(parent, body.taskId))
daily.post<{ taskId: number }>('/completeTask', ({ parent, body }) => claimTask(parent, body.taskId))
