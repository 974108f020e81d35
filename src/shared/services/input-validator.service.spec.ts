import { TestBed } from '@angular/core/testing';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { InputValidatorService } from './input-validator.service';

function validatorFor(language: string) {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(language);
  return TestBed.inject(InputValidatorService);
}

describe('decimal input', () => {
  afterEach(() => vi.restoreAllMocks());

  it.each([
    ['12', true, true],
    ['12.5', true, true],
    ['12,5', true, true],
    [',5', true, true],
    ['12.', true, true],
    ['.', true, true],
    ['-3', false, true],
    ['-.5', false, true],
    ['--3', false, false],
    ['', false, false],
    [undefined, false, false],
    ['1.000,5', false, false],
    ['+3', false, false],
    ['1e3', false, false],
    ['12a', false, false],
    [' 12', false, false],
    ['12\n', false, false],
    [0, true, true],
  ])('%j: unsigned %s, signed %s', (value, unsigned, signed) => {
    const validator = validatorFor('en-GB');
    expect([validator.isValidDecimal(value), validator.isValidDecimal(value, true)]).toEqual([
      unsigned,
      signed,
    ]);
  });

  it.each([
    ['da-DK', '0,.', '- a'],
    ['fr-FR', '9.,', '-e'],
  ])('%s lets %j pass and refuses %j', (language, passing, refused) => {
    const validator = validatorFor(language);
    const isRefused = (character: string, allowDash = false) => {
      const event = new KeyboardEvent('keypress', {
        key: character,
        charCode: character.charCodeAt(0),
        cancelable: true,
      });
      validator.onlyAllowNumbers(event, allowDash);
      return event.defaultPrevented;
    };
    expect([...passing].map((character) => isRefused(character))).not.toContain(true);
    expect([...refused].map((character) => isRefused(character))).not.toContain(false);
    expect(isRefused('-', true)).toBe(false);
    expect(passing).toContain(validator.getDecimalSeparator());
  });
});
