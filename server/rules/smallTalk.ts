import { type Language, type Words, wordsIn } from './languages.ts';

interface Talk {
  /** The letters to which these words are an answer. */
  readonly to: RegExp;
  readonly words: readonly Words[];
}

/** The first match counts, so grief comes before thanks, questions and greetings. */
const talks: readonly Talk[] = [
  {
    to: /suicid|kill (myself|me\b)|end my life|want to die|wanna die|自杀|自殺|轻生|輕生|不想活|想死(?![你妳我])|活不下去/i,
    words: [
      [
        'Please stay with us. Call somebody you trust now.',
        '请别离开我们。现在就给信任的人打个电话吧。',
        '請別離開我們。現在就打電話給信任的人吧。',
      ],
      ['You matter. Please call for help right now.', '你很重要。请马上打电话求助。', '你很重要。請馬上打電話求助。'],
    ],
  },
  {
    to: /\b(died|dead|dying|death|funeral|passed away|lost (my|his|her|our)|lonely|alone|sad|cry(ing)?|cried|griev\w*|grief|depress\w*|cancer|hospital|sick|ill|hurts?|afraid|scared|hopeless|divorced?|fired|miss (him|her|them))\b|去世|过世|過世|(?<![累饿餓笑热熱忙困冷吵气氣急])死了|离世|離世|葬|难过|難過|伤心|傷心|孤独|孤獨|孤单|孤單|寂寞|想哭|哭了|抑郁|憂鬱|生病|病了|癌|住院|害怕|绝望|絕望|失业|失業|离婚|離婚|分手/i,
    words: [
      ["I'm so sorry. I'm thinking of you.", '真为你难过，我一直惦记着你。', '真為你難過，我一直惦記著你。'],
      ["That's hard. You're not alone here.", '真不容易。在这里你不是一个人。', '真不容易。在這裡你不是一個人。'],
      ['Come and sit with me. The kettle is on.', '来我这儿坐坐吧，水正烧着呢。', '來我這裡坐坐吧，水正燒著呢。'],
    ],
  },
  {
    to: /thank|thx|谢|謝/i,
    words: [
      ['Any time, neighbour!', '别客气，邻居嘛！', '別客氣，鄰居嘛！'],
      ["You'd do the same for me.", '换了你也会帮我的。', '換了你也會幫我的。'],
      ['My pleasure. Come by for tea!', '小事一桩，来喝茶呀！', '小事一樁，來喝茶呀！'],
    ],
  },
  {
    to: /[?？]|吗|嗎/,
    words: [
      ["Good question. I'd ask Granny Sesame.", '好问题，去问问芝麻婆婆吧。', '好問題，去問問芝麻婆婆吧。'],
      ['Let me sleep on it.', '让我睡一觉再想想。', '讓我睡一覺再想想。'],
      ['I wish I knew. What do you think?', '我也想知道。你觉得呢？', '我也想知道。你覺得呢？'],
      ["Come by, and we'll think it over.", '来坐坐，我们一起想想。', '來坐坐，我們一起想想。'],
    ],
  },
  {
    to: /\b(hi|hey|hello|good (morning|evening|day))\b|你好|大家好|早|晚上好|嗨/i,
    words: [
      ['Hello! Have you eaten yet?', '你好呀！吃了吗？', '你好呀！吃飽了嗎？'],
      ['Hi there! My oven is just getting warm.', '嗨！我的炉子刚热起来。', '嗨！我的爐子剛熱起來。'],
      ['Good to hear from you!', '听到你的消息真高兴！', '聽到你的消息真高興！'],
      ['Hello, neighbour! Lovely smell from your kitchen.', '邻居好！你家厨房真香。', '鄰居好！你家廚房真香。'],
    ],
  },
  {
    // The answer to all other letters, also to an insult or a sorrow.
    to: /./,
    words: [
      ["I'm listening.", '我在听呢。', '我在聽呢。'],
      ['Come by, the kettle is on.', '过来坐坐吧，水正烧着呢。', '過來坐坐吧，水正燒著呢。'],
      ['Tell me more when the shop is closed.', '等我打烊了，你再细细说。', '等我打烊了，你再細細說。'],
      ['I hear you, neighbour.', '邻居，我听到了。', '鄰居，我聽到了。'],
    ],
  },
];

/** An answer to a letter. The next `number` gets the next answer, so that nobody repeats themselves. */
export function answerTo(said: string, number: number, language: Language): string {
  const { words = [] } = talks.find(({ to }) => to.test(said)) ?? {};
  const next = words[number % words.length];
  return next ? wordsIn(language, next) : '';
}
