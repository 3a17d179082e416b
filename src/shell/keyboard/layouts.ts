export const OSK_LETTER_ROWS = [[...'1234567890'], [...'qwertzuiopü'], [...'asdfghjklöä'], [...'yxcvbnmß-']];

export const OSK_SYMBOL_ROWS = [[...'1234567890'], [...'@#€&*()/:;'], [...`+-=_"'!?%§`], [...',.<>[]{}~']];
