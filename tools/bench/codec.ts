import protobuf from 'protobufjs';
import { decode, encode } from '../../src/net/codec.ts';
import type { Row } from '../bench.ts';

const now = 1_772_712_000;

const building = (i: number) => ({
  building_seq_id: 1000 + i,
  building_id: 1001 + i,
  location: { x: i, y: i },
  level: 3,
  build_time: now,
  speed_up_time: 60,
  fixed: true,
  reward_record: [1, 2, 3],
  building_ranking: 12,
  building_ranking_score: 12_345,
  global_building_params: 5_000_000_000,
  last_receive_time: now,
  produce_line: [1, 2].map((line) => ({
    produce_line_id: line,
    queue_count: 4,
    stationed_card_list: [{ card_id: 1001 }, { card_id: 1002, is_hire: true }],
    produce_queue: [1, 2, 3, 4].map((place) => ({
      produce_seq_id: 100_000 + place,
      products_id: 101_001,
      produce_time: now,
      produce_state: 1,
      create_time: now,
    })),
  })),
});

/** The ratio of two run times, from the fastest of several rounds. */
function ratio(one: () => void, other: () => void): number {
  const time = (run: () => void) => {
    const start = performance.now();
    for (let i = 0; i < 100; i++) run();
    return performance.now() - start;
  };
  const rounds = Array.from({ length: 40 }, () => [time(one), time(other)] as const);
  return Math.min(...rounds.map(([first]) => first)) / Math.min(...rounds.map(([, second]) => second));
}

/** Reads a large town: the client's plain records, compared with the codec library's own. */
export async function codec(): Promise<Row[]> {
  const root = new protobuf.Root();
  root.resolvePath = (_, target) => {
    // The library brings its own files beside its code.
    if (target.startsWith('google/')) return `node_modules/protobufjs/${target}`;
    return target.startsWith('proto/') ? target : `proto/${target}`;
  };
  const library = (await root.load('MessageScene.proto', { keepCase: true })).lookupType('Message.S2C_PushSceneInfo');
  const bytes = encode('S2C_PushSceneInfo', { building_info: Array.from({ length: 60 }, (_, i) => building(i)) });
  const value = ratio(
    () => decode('S2C_PushSceneInfo', bytes),
    () => library.decode(bytes),
  );
  return [{ name: 'decoding 60 buildings, times the codec library', value, limit: 1.05 }];
}
