// The check-in calendars, the timed events and the rewards for rating and following the game.
#pragma once

#include "engine/storage/asset.h"
#include "metagame/records/common/annex.h"
#include "metagame/records/game_data/activity.h"
#include "metagame/records/record.h"

namespace engine {
// Declared by name alone, as OfferData just passes it to Asset. Code that uses the sprite itself
// needs its full definition.
class Sprite;
}

namespace HandlerResponses::Metagame {

struct DailyCheckinConfig {
  bool enabled = false;
  int fillCheckLimit = 0;
  std::vector<int> fillCheckCost;
  std::string redisSuffix, rewardsSuffix;
  FIELDS(enabled, fillCheckLimit, fillCheckCost, redisSuffix, rewardsSuffix)
};

struct DailyCheckinReward {
  // A list of lists of annexes, so both indices need a bounds check: nothing here makes the inner
  // lists equally long or ties their number to that of bigRewards.
  std::vector<std::vector<Email::Annex>> rewards;
  std::vector<Email::Annex> bigRewards;
  DailyCheckinConfig config;
  UniqueId tutorialPackReward;
  int newPlayerCycleDay = 0;
  FIELDS(rewards, bigRewards, config, tutorialPackReward, newPlayerCycleDay)
};

struct CheckInRewards {
  bool enabled = false;
  int needBattle = 0, cycleDays = 0;
  std::vector<std::vector<Email::Annex>> rewards;
  // The one member of this section that the reader requires: if "checkInRewards" is there without
  // it, "checkInRewards.buyPacks" is noted as lacking.
  std::vector<std::vector<UniqueId>> buyPacks;
  FIELDS(enabled, needBattle, cycleDays, rewards, buyPacks)
};

// Decides which events survive a read: one whose type is a text not found here is logged and
// erased. Adding a kind lets such events through, so OfferData then needs a member for their
// content too.
enum class OfferEventType { winAndKill };

// Has no such leniency: a problem with the enableType of an event is forgiven only if the type of
// the event itself is unknown.
enum class OfferItemType { totalWins, totalKills };

struct OfferItem {
  int cycleDay = 0, unlockBattle = 0;
  OfferItemType enableType = OfferItemType::totalWins;
  UniqueId packId, frontId;
  std::vector<NoviceActivityReward> conditions;
  FIELDS(cycleDay, unlockBattle, enableType, packId, frontId, conditions)
};

// The content is in the member named after the type, here winAndKill. The times are kept as text,
// so they must be parsed before they are compared with a clock.
struct OfferData {
  using EventType = OfferEventType;
  using ItemType = OfferItemType;
  using Item = OfferItem;

  UniqueId eventId;
  OfferEventType type = OfferEventType::winAndKill;
  std::string startTime, endTime;
  OfferItem winAndKill;

  // Attached by the client.
  Asset<Sprite> iconSprite, packSprite;

  // The two sprites are not listed, so they are neither read nor written. Reading the game data
  // into a new Document leaves them to be attached again.
  FIELDS(eventId, type, startTime, endTime, winAndKill)
};

// Has the same members as PowerUp in game.h but is a type of its own, so a list of one can't be
// passed as a list of the other.
struct PraiseReviewPowerUp {
  UniqueId id;
  int num = 0;
  FIELDS(id, num)
};

struct PraiseReview {
  int softCurrency = 0, hardCurrency = 0;
  std::vector<PraiseReviewPowerUp> powerUps;
  FIELDS(softCurrency, hardCurrency, powerUps)
};

struct FackbookReward {
  int hardCurrency = 0;
  std::vector<UniqueId> patterns, unlimitedEnergiess;
  FIELDS(hardCurrency, patterns, unlimitedEnergiess)
};

}  // namespace HandlerResponses::Metagame
