// The kill task: rounds of steps that count wins or kills. Each player goes through the rounds at
// his own pace, and starts again after a pause.
#include "data/packs/pack_item_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/features/rewards/gifts.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "metagame/records/events/timed_events.h"
#include "metagame/records/game_data/document.h"

namespace LocalServer {
namespace {

struct KillStep {
  // Counted from the start of the round, not from the step before: 12 kills meet targets of 5 and
  // 12 together.
  int target = 0;
  LocalAnnex reward;
  FIELDS(target, reward)
};

struct KillRound {
  // Must differ between rounds. PublishRounds uses it as the key of the offer, and
  // ClaimEventReward uses it to recognise the round.
  UniqueId eventId;
  // Wins count for `totalWins`; with any other value, kills do.
  Metagame::OfferItemType enableType = Metagame::OfferItemType::totalKills;
  Def<PackItemData> pack;
  std::vector<KillStep> steps;
  FIELDS(eventId, enableType, pack, steps)
};

struct KillTaskContent {
  static constexpr char kFile[] = "kill_task.json";
  // `cycleDay` is the length of each round in days.
  int unlockBattle = 0, cycleDay = 0;
  TimeSpan pause;  // After the last round.
  std::vector<KillRound> rounds;
  FIELDS(unlockBattle, cycleDay, pause, rounds)
};

struct KillTaskState {
  static constexpr char kKey[] = "killTask";
  // -1 until the first round begins, then an index into the content's rounds. It stays on an ended
  // round until the next one starts.
  int round = -1;
  // Holds the player's totals at the start of the round, and the indexes of the steps already
  // paid.
  Metagame::EventProgress info;
  // Whether the left-over rewards of this round have been dealt with.
  bool settled = false;
  FIELDS(round, info, settled)
};

// Progress is the difference to the total at the start: with 100 kills then and 112 now, 12 are
// done.
int DoneBy(const Ledger& ledger, const KillRound& round, const Metagame::EventProgress& info) {
  return round.enableType == Metagame::OfferItemType::totalWins
             ? ledger.user.totalWins - info.initWin
             : ledger.user.totalKills - info.initKill;
}

// What was reached in an ended round and not claimed comes by mail.
void SettleRound(Ledger& ledger, const KillRound& round) {
  KillTaskState& state = ledger.State<KillTaskState>();
  // Both RoundOf and BeginNextRound come here for the same ended round, and the flag lets only the
  // first call send anything.
  if (std::exchange(state.settled, true)) return;
  std::vector<LocalAnnex> left;
  for (int id = 0; id < std::ssize(round.steps); ++id) {
    if (DoneBy(ledger, round, state.info) < round.steps[id].target ||
        std::ranges::count(state.info.rewardCollected, id) > 0)
      continue;
    left.push_back(round.steps[id].reward);
  }
  // Rounds count from 0 and the names from 1, so round 0 gives "killTask1Left".
  SendGiftsLeft(ledger, left, fmt::format("killTask{}Left", state.round + 1));
}

// Replaces the whole state, which also empties the collected steps and clears `settled`. An ended
// round must be settled before this, or its unclaimed rewards are lost.
void StartRound(Ledger& ledger, int number) {
  KillTaskState& state = ledger.State<KillTaskState>();
  state = {number,
           {ledger.now, ledger.now + Days(ContentOf<KillTaskContent>().cycleDay),
            ledger.user.totalWins, ledger.user.totalKills}};
}

// Null while no round runs. A round lasts its whole time, so that its pack can be bought after the
// last reward. The next one begins with a battle, so that nobody who has been away is told of it
// before he can fight.
const KillRound* RoundOf(Ledger& ledger) {
  const KillTaskContent& content = ContentOf<KillTaskContent>();
  KillTaskState& state = ledger.State<KillTaskState>();
  if (state.round < 0) {
    // The first round waits for enough battles and for the end of the victory gift. Any request
    // that comes through here can then start it.
    if (ledger.user.totalBattles < content.unlockBattle || IsVictoryGiftRunning(ledger))
      return nullptr;
    StartRound(ledger, 0);
  } else if (ledger.now >= state.info.endDate) {
    // Settles the round but starts nothing; that is left to BeginNextRound.
    SettleRound(ledger, content.rounds.at(state.round));
    return nullptr;
  }
  return &content.rounds.at(state.round);
}

// The battle counts for the round that begins with it.
void BeginNextRound(Ledger& ledger, const BattleEnd& battle) {
  const KillTaskContent& content = ContentOf<KillTaskContent>();
  KillTaskState& state = ledger.State<KillTaskState>();
  // The first round is started by RoundOf, not here.
  if (state.round < 0 || ledger.now < state.info.endDate) return;
  // With three rounds, round 2 is the last. After it the pause must pass as well, and the count
  // goes back to 0.
  const bool last = state.round + 1 >= std::ssize(content.rounds);
  if (last && ledger.now < state.info.endDate + content.pause) return;
  // Needed although RoundOf settles too, since the player may not have asked for events since the
  // round ended.
  SettleRound(ledger, content.rounds.at(state.round));
  StartRound(ledger, last ? 0 : state.round + 1);
  // The totals taken by StartRound already contain this battle, so its share is taken off again.
  // With 50 kills in all and 3 from this battle, the round starts from 47 and shows 3 done.
  state.info.initKill -= battle.Count("kills");
  state.info.initWin -= battle.Won();
}

Metagame::EventData EventOf(Ledger& ledger, const KillRound& round) {
  return {.eid = round.eventId, .info = ledger.State<KillTaskState>().info};
}

Json GetEvents(Ledger& ledger, const Json&) {
  Metagame::EventContent content;
  if (const KillRound* round = RoundOf(ledger)) content.events.push_back(EventOf(ledger, *round));
  return WriteJson(content);
}

// Pays every step that has been reached.
Json ClaimEventReward(Ledger& ledger, const Json& body) {
  const KillRound* round = RoundOf(ledger);
  if (!round || round->eventId != IdIn(body["eventId"])) throw Refusal{"this event does not run"};
  Metagame::EventProgress& info = ledger.State<KillTaskState>().info;
  // If the list has not grown by the end of the loop, nothing was paid and the request is refused.
  const size_t before = info.rewardCollected.size();
  for (int id = 0; id < std::ssize(round->steps); ++id) {
    if (DoneBy(ledger, *round, info) < round->steps[id].target ||
        std::ranges::count(info.rewardCollected, id) > 0)
      continue;
    // The index serves as the step's id, the same one that PublishRounds gives to the client.
    info.rewardCollected.push_back(id);
    ledger.Grant(round->steps[id].reward);
  }
  if (info.rewardCollected.size() == before) throw Refusal{"nothing to claim"};
  return WriteJson(Metagame::EventResult{EventOf(ledger, *round), ledger.receipt.chestRewards});
}

void PublishRounds(Metagame::Document& document, DateTime) {
  const KillTaskContent& content = ContentOf<KillTaskContent>();
  // Links each round to the one before it. For rounds A, B and C, `frontId` is a default id, then
  // A, then B.
  UniqueId before;
  for (const KillRound& round : content.rounds) {
    Metagame::OfferData& offer = document.events[round.eventId];
    offer.eventId = round.eventId;
    offer.winAndKill = {.cycleDay = content.cycleDay,
                        .unlockBattle = content.unlockBattle,
                        .enableType = round.enableType,
                        .packId = IdOf(round.pack),
                        .frontId = std::exchange(before, round.eventId)};
    // Has to follow the same rule as DoneBy, or the client would show a target of the wrong kind.
    const bool wins = round.enableType == Metagame::OfferItemType::totalWins;
    for (const KillStep& step : round.steps) {
      auto& condition = offer.winAndKill.conditions.emplace_back();
      // The size already includes the new condition, so the first gets 0, which matches the step's
      // index.
      condition.id = static_cast<uint16_t>(offer.winAndKill.conditions.size() - 1);
      (wins ? condition.totalWins : condition.totalKills) = step.target;
      condition.reward = AnnexOf(step.reward);
    }
  }
}

const Routes kEventRoutes("metagame.eventHandler",
                          {{"getEvents", Booked(GetEvents)},
                           {"claimEventReward", Booked(ClaimEventReward)}});
const OnBattleEnd kNextRound(BeginNextRound);
const OnGameData kPublishRounds(PublishRounds);
const OnVeteran kVeteranTask([](Ledger& ledger) {
  StartRound(ledger, 0);
  // Comes after StartRound, which would overwrite it. The lower start makes 12 kills count as
  // done.
  ledger.State<KillTaskState>().info.initKill -= 12;
});

}  // namespace
}  // namespace LocalServer
