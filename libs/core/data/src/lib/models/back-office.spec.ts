/*
 * Checks how the back office lists show task durations and worker task names, and which custom
 * buttons of a task result lead to a request. The cells are tested by calling the column functions
 * directly.
 */
import type { BrevaneDataStore } from '@qov/core/services';
import { EMPTY } from 'rxjs';
import { CeleryWorkerModel } from './CeleryWorker.model';
import { TaskResultModel } from './TaskResult.model';

describe('Lists of the back office', () => {
  it.each([
    [999, '999 ms'],
    [1000, '1.00 s'],
    [60_000, '60.00 s'],
    [61_000, '1.02 min'],
  ])('shows a task that ran for %i ms as "%s"', (ran, text) => {
    // Starting at zero makes the end time equal the duration. 60,000 ms still counts as seconds,
    // while 61,000 / 60,000 = 1.0167 gives "1.02 min".
    const row = { date_created: new Date(0), date_done: new Date(ran) };
    expect(TaskResultModel.smartTableOptions.columns.duracao!.valuePrepareFunction!(null, row)).toBe(text);
  });

  it('shows one task name a line, whatever the names hold', () => {
    const { tasks } = CeleryWorkerModel.smartTableOptions.columns;
    expect(tasks!.valuePrepareFunction!(['send', '<img>'], null)).toBe('send<br>&lt;img&gt;<br>');
  });

  it('asks for a task to run again or to stop, and for nothing else', () => {
    const httget = vi.fn(() => EMPTY);
    const task = new TaskResultModel({ httget } as unknown as BrevaneDataStore);
    task.onCustomButtonClick({ action: 'rerun', data: { id: '4' } });
    // Neither this action without an id nor the unknown one below may reach `httget`.
    task.onCustomButtonClick({ action: 'kill', data: {} });
    task.onCustomButtonClick({ action: 'delete', data: { id: '4' } });
    expect(httget.mock.calls).toEqual([['/api/task_result/4/rerun/']]);
  });
});
