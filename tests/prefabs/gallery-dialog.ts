import {
  button,
  column,
  counter,
  dialog,
  input,
  item,
  label,
  popup,
  row,
  space,
} from '../../content/prefabs/kit/index.ts';

/** A dialog with the parts that dialogs have. */
export default popup([
  dialog({ name: 'UseBox', titles: ['使用道具', 'Use Items'], close: 'CloseButton' }, [
    row({ gap: space.m }, [
      item('Item', { size: 136, press: 'ShowButton' }),
      column('Info', [
        label('Name', { look: 'title', fits: ['加速沙漏', 'Speed-up Hourglass'] }),
        label('Des', { lines: 2, fits: ['让一件事早一秒完成。', 'Finishes anything one second sooner.'] }),
      ]),
    ]),
    counter('Number', { ends: ['最多', 'Least'] }),
    input('TextInput', { prompts: ['在这里输入名字', 'Enter a name here'], maxChars: 20 }),
    row({ gap: space.l }, [
      button('CancelButton', { fits: ['取消', 'Cancel'] }),
      button('ConfirmButton', { color: 'jade', fits: ['确定', 'Confirm'] }),
    ]),
  ]),
]);
