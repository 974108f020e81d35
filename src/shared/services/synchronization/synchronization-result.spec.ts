import { BaseError } from '@/errors/base-error';
import { ErrorSeverity, SynchronizationResultType as Type } from '@/shared/model/types';
import { SynchronizationResult } from './synchronization-result';

describe('SynchronizationResult', () => {
  it.each([
    [new BaseError('Low', ErrorSeverity.Warning), Type.Warning, 'Low'],
    [new BaseError('No unit', ErrorSeverity.Info), Type.Error, 'No unit'],
    [{ message: '', err: { message: 'Inner' } }, Type.Error, 'Inner'],
    ['Plain text', Type.Error, 'Plain text'],
    [undefined, Type.Error, 'Unknown error'],
  ])('tells the user what went wrong: %s', (error, type, message) => {
    const result = SynchronizationResult.createResult('Step');
    result.start();
    result.endWithError(error);
    expect(result).toMatchObject({ type, message, error, isFinished: true });
  });
});
