import type { KolvaneFormField } from './kolvane-form-field';
import { KolvaneFormObject, withoutLostNumbers } from './kolvane-form-object';
import { PhotoEntity } from './photo.entity';

const open = (content: object, photos?: PhotoEntity[]) => {
  const form = { formJSON: JSON.stringify(content), photos };
  return { form, content: KolvaneFormObject.deserialize(form)! };
};
const store = ({ form, content }: ReturnType<typeof open>) =>
  JSON.parse(content.serialize(form)) as { Fields: KolvaneFormField[] };

const photo = (guid: string, values: Partial<PhotoEntity> = {}) =>
  Object.assign(new PhotoEntity(), { guid, fieldName: 'Site', uploaded: true }, values);

describe('the content of a form', () => {
  it('goes back as it came, but for what the user changed', () => {
    const received = {
      Version: { Major: 3, Flags: [null, 'Ω'], Since: '/Date(1000)/' },
      Fields: [
        {
          FieldName: 'Two',
          FieldType: 'InputTextM',
          Page: 2,
          Value: 'α\r\nβ\nγ',
          Unknown: { a: 1 },
        },
        { FieldName: 'One', FieldType: 'InputTextM', Page: 1, Value: 'Δοκιμή\r\nεντάξει' },
        { FieldName: 'When', FieldType: 'DateTimePicker', Page: 3, Value: '/Date(1500+0200)/' },
        { FieldName: 'Empty', FieldType: 'InputText', Page: 4, Value: '' },
        { FieldName: 'Off', FieldType: 'Checkbox', Page: 5, Value: false, ErrorMessage: 'old' },
        { FieldName: 'Unix', FieldType: 'InputTextM', Page: 6, Value: 'a\nb', ValueChanged: true },
      ],
    };
    const form = open(received);
    const [one, two, when] = form.content.Fields;
    expect([one.Value, two.Value, when.Value]).toEqual([
      'Δοκιμή\nεντάξει',
      'α\nβ\nγ',
      '1970-01-01T00:00:01Z',
    ]);
    Object.assign(one, { Value: 'Δοκιμή\nξανά', IsModified: true, IsBroken: false });
    const [second, first, date, empty, { ErrorMessage: _, ...off }, unix] = received.Fields;
    const expected = {
      ...received,
      Fields: [
        { ...first, Value: 'Δοκιμή\r\nξανά', ValueChanged: true },
        { ...second, ValueChanged: true },
        { ...date, ValueChanged: true },
        empty,
        { ...off, ValueChanged: true },
        unix,
      ],
    };
    expect(store(form)).toEqual(expected);
    expect(store(form)).toEqual(expected);
    expect(store(open(store(form)))).toEqual(expected);
  });

  it.each([
    ['Number', '1,5', 1.5],
    ['Number', ' 12.25 ', 12.25],
    ['Number', 0, 0],
    ['Number', -2e9, -2e9],
    ['Number', 999999999.99, 999999999.99],
    ['DateTimePicker', '2024-05-01T14:30:00Z', '/Date(1714573800000)/'],
    ['DateTimePicker', '2024-05-01', '/Date(1714521600000)/'],
    ['InputTextM', 'a\nb\nc', 'a\r\nb\r\nc'],
    ['Checkbox', false, false],
  ] as const)('stores a %s that was given as %o', (FieldType, Value, stored) => {
    const form = open({ Fields: [{ FieldName: 'A', FieldType }] });
    form.content.Fields[0].Value = Value;
    const [field] = store(form).Fields;
    expect(field).toEqual({
      FieldName: 'A',
      FieldType,
      Value: stored,
      ValueChanged: true,
    });
    expect(form.content.getLostNumbers()).toEqual([]);
  });

  it.each([
    ['2024-05-01T14:30:00', '2024-05-01T14:30:00Z', '/Date(1714573800000)/'],
    ['2024-05-01T14:30:00.1234567Z', '2024-05-01T14:30:00Z', '/Date(1714573800000)/'],
    ['2024-05-01T14:30:00+02:00', '2024-05-01T12:30:00Z', '/Date(1714566600000)/'],
    ['2024-05-01', '2024-05-01T00:00:00Z', '/Date(1714521600000)/'],
    ['/Date(1714573800000)/', '2024-05-01T14:30:00Z', '/Date(1714573800000)/'],
    ['one day', 'one day', 'one day'],
  ])('reads the date %s as %s in every time zone, and sends it as %s', (Value, shown, sent) => {
    vi.stubEnv('TZ', 'Europe/Copenhagen');
    const form = open({ Fields: [{ FieldType: 'DateTimePicker', Value }] });
    expect(form.content.Fields[0].Value).toBe(shown);
    expect(store(form).Fields[0].Value).toBe(sent);
    vi.unstubAllEnvs();
  });

  it('has its own dates, outside the fields, as the server reads them there', () => {
    const form = open({ Printed: '/Date(1000)/', Checked: '/Date(never)/', Fields: [] });
    expect(store(form)).toMatchObject({
      Printed: '1970-01-01T00:00:01.000Z',
      Checked: '/Date(never)/',
    });
  });

  it.each([1000000000, '12abc', '1-2', '1.2.3'])(
    'keeps %o on the device, where a number should be',
    (Value) => {
      const form = open({ Fields: [{ FieldName: 'A', FieldType: 'Number', Value }] });
      expect(form.content.getLostNumbers()).toHaveLength(1);
      const stored = form.content.serialize(form.form);
      expect(JSON.parse(stored)).toMatchObject({ Fields: [{ Value }] });
      expect(JSON.parse(withoutLostNumbers(stored))).toMatchObject({ Fields: [{ Value: null }] });
    },
  );

  it('puts fields in the order of the wizard, equal ones as they came, and last what has no place', () => {
    const places = [[2, 1], [1, 5], [1], [], [null, 1], [1, 2], [1, 5]];
    const { content } = open({
      Fields: places.map(([Page, SortOrder], FieldName) => ({ FieldName, Page, SortOrder })),
    });
    expect(content.Fields.map(({ FieldName }) => FieldName)).toEqual([5, 1, 6, 2, 0, 4, 3]);
  });

  it('names the pictures that the form has, and has the pictures that it names', () => {
    const field = { FieldName: 'Site', FieldType: 'PictureArea' };
    const Documents = [
      { Guid: 'here', Deleted: false, DocumentNo: 'A1' },
      { Guid: 'elsewhere', DocumentWebLink: 'https://a.b' },
      { Guid: 'deleted there', Deleted: true },
    ];
    const form = open({ Fields: [{ ...field, Documents }] }, [photo('here'), photo('never saved')]);
    const photos = form.form.photos!;
    expect(photos.map(({ guid, isLink, markDeleted }) => [guid, !!isLink, !!markDeleted])).toEqual([
      ['here', false, false],
      ['elsewhere', true, false],
      ['deleted there', true, true],
    ]);
    photos[0].markDeleted = true;
    photos.push(photo('new', { uploaded: false }));
    photos.push(photo('taken and deleted', { uploaded: false, markDeleted: true }));
    photos.push(photo('of another field', { fieldName: 'Other' }));
    expect(store(form).Fields[0].Documents).toEqual([
      { ...Documents[0], Deleted: true },
      Documents[1],
      Documents[2],
      { Deleted: false, Guid: 'new' },
    ]);
    expect(store(open({ Fields: [field] }, [])).Fields).toEqual([{ ...field, Documents: [] }]);
  });

  it('forgets a picture that was deleted before the server heard of it', () => {
    const Documents = [{ Guid: 'new', Deleted: false }];
    const deleted = photo('new', { uploaded: false, markDeleted: true });
    const field = { FieldName: 'Site', FieldType: 'PictureArea', Documents };
    expect(store(open({ Fields: [field] }, [deleted])).Fields[0].Documents).toEqual([]);
  });

  it('is nothing where the form has none, and fails where it cannot be read', () => {
    expect(KolvaneFormObject.deserialize({ formJSON: null })).toBeNull();
    expect(KolvaneFormObject.deserialize({ formJSON: 'null' })).toBeNull();
    expect(() => KolvaneFormObject.deserialize({ formJSON: '{' })).toThrow(SyntaxError);
  });
});
