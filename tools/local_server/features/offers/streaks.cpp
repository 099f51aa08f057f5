// The offers that are bought one after another, with a prize for the whole series.
#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/packs/pack_item_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/offers.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/world/content_file.h"
#include "metagame/records/store/offer_streak.h"

namespace LocalServer {
namespace {

// Sells a series of packs in a fixed order and gives a prize when all are bought. The schedule of
// the content yields periods, and ids derived from them tie a player's stored progress to one run
// of a streak. The list shows what is bought and what comes next, the pack hook checks whose turn
// it is and records the sale, and the prize is collected on request or sent by mail at a sign-in
// after the end. Both ways go through TakePrize, whose flag keeps the prize from being paid twice.
struct StreakOffer {
  Def<PackItemData> pack;
  float bonusValue = 1;
  FIELDS(pack, bonusValue)
};

struct StreakContent {
  std::string name;  // The key of its title.
  Schedule schedule;
  std::string buttonIconKey;
  OfferStreakReward rewards;
  std::vector<StreakOffer> offers;
  FIELDS(name, schedule, buttonIconKey, rewards, offers)
};

struct StreakFile {
  static constexpr char kFile[] = "offer_streaks.json";
  std::vector<StreakContent> streaks;
  FIELDS(streaks)
};

struct StreakProgress {
  static constexpr char kKey[] = "offerStreaks";
  struct Entry {
    UniqueId event;
    // Ids of offers in the order of their sale. The number of entries is also the position of the
    // next offer.
    std::vector<UniqueId> bought;
    bool collected = false;
    FIELDS(event, bought, collected)
  };
  std::vector<Entry> entries;
  FIELDS(entries)
};

// Joins a streak to one of its periods. It is copied freely, while the content it points to has to
// stay loaded.
struct RunningStreak {
  UniqueId Event() const { return period.Id("streak " + content->name); }
  UniqueId State() const { return period.Id("streak state " + content->name); }
  // The id depends on the pack and the period, not on the place in the series. A pack must
  // therefore stand only once in a series, or one purchase would mark both places as bought.
  UniqueId OfferId(const StreakOffer& offer) const {
    return period.Id("streak offer " + offer.pack->AssetName());
  }

  const StreakContent* content = nullptr;
  Period period;
};

// Those whose turn has ended are kept until the next one, for payments that are still on their way.
std::vector<RunningStreak> LatestStreaks(DateTime now) {
  return ConvertAll(ContentOf<StreakFile>().streaks, [now](const StreakContent& streak) {
    return RunningStreak{&streak, streak.schedule.Latest(now)};
  });
}

// One streak may appear several times here, once for each period that has ended.
std::vector<RunningStreak> EndedStreaks(DateTime now) {
  std::vector<RunningStreak> ended;
  for (const StreakContent& streak : ContentOf<StreakFile>().streaks) {
    for (const Period& period : streak.schedule.Ended(now)) ended.push_back({&streak, period});
  }
  return ended;
}

// Finds the entry or creates it. The reference holds only until the list changes, so don't keep it
// across a call for another streak.
StreakProgress::Entry& ProgressOf(Ledger& ledger, const RunningStreak& streak) {
  auto& entries = ledger.State<StreakProgress>().entries;
  const auto found = std::ranges::find(entries, streak.Event(), &StreakProgress::Entry::event);
  if (found != entries.end()) return *found;
  const auto latest = LatestStreaks(ledger.now);
  // Old entries are cleared just when a new one is added. One with purchases and no collected
  // prize stays, since the sign-in after the end may still have to pay it.
  std::erase_if(entries, [&](const auto& entry) {
    const bool owesNothing = entry.collected || entry.bought.empty();
    return owesNothing && std::ranges::count(latest, entry.event, &RunningStreak::Event) == 0;
  });
  return entries.emplace_back(streak.Event());
}

// The client may see the offers that come next, but can buy only the first that is left.
Json GetStreaks(Ledger& ledger, const Json&) {
  OfferStreakEventsList answer;
  for (const RunningStreak& streak : LatestStreaks(ledger.now)) {
    // Streaks that have ended are hidden here, though their prize can still be collected by
    // request until the next turn.
    if (!streak.period.Contains(ledger.now)) continue;
    const auto& progress = ProgressOf(ledger, streak);
    const auto& offers = streak.content->offers;
    OfferStreakData& event = answer.activeEvents.emplace_back();
    event.id = streak.State();
    event.eventId = streak.Event();
    event.startDate = streak.period.start;
    event.endDate = streak.period.end;
    event.name = streak.content->name;
    event.collectedFinalPrize = progress.collected;
    event.boughtAllOffers = progress.bought.size() >= offers.size();
    event.totalOffers = static_cast<int>(offers.size());
    event.buttonIconKey = streak.content->buttonIconKey;
    event.rewards = streak.content->rewards;
    event.boughtOffers = progress.bought;
    // Shows the bought offers, the one on sale and two more. With 8 offers and 2 bought that makes
    // 5; with 7 bought it stops at 8.
    const size_t revealed = std::min(offers.size(), progress.bought.size() + 3);
    for (size_t i = 0; i < revealed; ++i) {
      const UniqueId id = streak.OfferId(offers[i]);
      event.offersSequence.push_back(id);
      event.offers[id] = {.name = offers[i].pack->AssetName(),
                          .startDate = streak.period.start,
                          .endDate = streak.period.end,
                          .maxUses = 1,
                          .pack = PackRecordAt(*offers[i].pack, id),
                          .bonusValue = offers[i].bonusValue,
                          .streakOffer = true};
    }
  }
  return WriteJson(answer);
}

const OfferedPacks kStreakPacks([](Ledger& ledger, OfferedPack& wanted) {
  for (const RunningStreak& streak : LatestStreaks(ledger.now)) {
    for (const StreakOffer& offer : streak.content->offers) {
      if (streak.OfferId(offer) != wanted.id) continue;
      const auto& bought = ProgressOf(ledger, streak).bought;
      wanted.pack = offer.pack;
      // Runs once the pack is sold. It looks the progress up again instead of holding the
      // reference from above, which may be stale by then.
      wanted.sold = [streak, id = wanted.id](Ledger& buyer) {
        ProgressOf(buyer, streak).bought.push_back(id);
      };
      wanted.usedUp = std::ranges::count(bought, wanted.id) > 0;
      // A payment already made skips the checks of time and turn, so it still counts if the streak
      // ended meanwhile. The caller learns of a repeat from usedUp.
      if (wanted.paid) return;
      if (!streak.period.Contains(ledger.now)) throw Refusal{"the streak has ended"};
      // Compares places in the list, not ids. The index is capped for a finished series: with 5 of
      // 5 bought it is 4, the last offer, which usedUp then refuses.
      if (&streak.content->offers[std::min(bought.size(), streak.content->offers.size() - 1)] !=
              &offer ||
          wanted.usedUp)
        throw Refusal{"it is not this offer's turn"};
      return;
    }
  }
});

// Lists a chest once for each piece, so 2 bronze and 1 gold give three entries. A kind that the
// catalogue lacks is left out.
std::vector<Def<ChestData>> ChestsOf(const OfferStreakReward& prize) {
  const std::pair<int, ChestType> counts[] = {{prize.chest_bronze, ChestType::Common},
                                              {prize.chest_silver, ChestType::Rare},
                                              {prize.chest_gold, ChestType::Legendary},
                                              {prize.chest_platinum, ChestType::Platinum},
                                              {prize.chest_diamond, ChestType::Diamond}};
  const auto& all = Catalogue::Current().chests;
  std::vector<Def<ChestData>> chests;
  for (const auto& [count, type] : counts) {
    const auto chest = std::ranges::find(all, type, &ChestData::ChestType);
    if (count > 0 && chest != all.end()) chests.insert(chests.end(), count, *chest);
  }
  return chests;
}

// True once for a player who has bought the whole series.
bool TakePrize(Ledger& ledger, const RunningStreak& streak) {
  auto& entries = ledger.State<StreakProgress>().entries;
  const auto progress = std::ranges::find(entries, streak.Event(), &StreakProgress::Entry::event);
  // The exchange must come last: it marks the prize as collected, which may happen only once the
  // series is known to be complete.
  return progress != entries.end() && progress->bought.size() >= streak.content->offers.size() &&
         !std::exchange(progress->collected, true);
}

Json CollectPrize(Ledger& ledger, const Json& body) {
  for (const RunningStreak& streak : LatestStreaks(ledger.now)) {
    if (streak.Event() != IdIn(body["streakEventId"])) continue;
    if (!TakePrize(ledger, streak)) break;
    const OfferStreakReward& prize = streak.content->rewards;
    ledger.Apply(CurrencyChange(prize.soft, prize.hard));
    ledger.Apply(TechPointsChange(prize.globalTech));
    // Opening the chests fills the receipt, which the answer below reads.
    for (const Def<ChestData>& chest : ChestsOf(prize)) ledger.Open(*chest);
    return WriteJson(HandlerResponses::OfferStreakFinalPrize{
        prize.hard, prize.soft, prize.globalTech, ledger.receipt.chestRewards});
  }
  throw Refusal{"nothing to collect"};
}

// Pays by mail what a player earned but did not collect before the streak ended. The chests go
// into the gift unopened, unlike in CollectPrize.
const OnSignIn kSettleStreaks([](Ledger& ledger) {
  std::vector<LocalAnnex> left;
  for (const RunningStreak& streak : EndedStreaks(ledger.now)) {
    if (!TakePrize(ledger, streak)) continue;
    const OfferStreakReward& prize = streak.content->rewards;
    LocalAnnex& gift = left.emplace_back();
    gift.softCurrency = prize.soft;
    gift.hardCurrency = prize.hard;
    gift.techTreePoints = prize.globalTech;
    gift.chests = ChestsOf(prize);
  }
  SendGiftsLeft(ledger, left, "streakLeft");
});

const Routes kStreakRoutes("metagame.storeHandler",
                           {{"getActiveOfferStreakEvents", Booked(GetStreaks)},
                            {"collectOfferStreakFinalPrize", Booked(CollectPrize)}});

}  // namespace
}  // namespace LocalServer
