// The tutorial: steps by category, and a flag for each chapter. What is recorded here without a
// request, and must be known before the next connect, the client lists by itself
// (app/sync/profile_sync.cpp).
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/player_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"
#include "local_server/routes.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

Json::Array& StepsOf(Call& call) {
  return call.Player().Member("tutorials").Member(call.body["category"].AsString()).MakeArray();
}

// True for a step that was not on record.
bool Finish(Json::Array& steps, const Json& step) {
  if (std::ranges::find(steps, step) != steps.end()) return false;
  steps.push_back(step);
  return true;
}

// The client opens the tutorial chest by itself, and only reports the step.
void PayTutorialChest(Ledger& ledger) {
  const UserLocalProfileData& rules = *Catalogue::Current().userProfileData;
  LocalAnnex chest{};
  chest.softCurrency = rules.TutorialChestSoftAmount();
  chest.hardCurrency = rules.TutorialChestHardAmount();
  for (const TutorialCard& card : rules.TutorialCards())
    chest.powerUpCards.push_back({Catalogue::Current().powerUpCards.Get(card.Id), card.Amount});
  ledger.Grant(chest);
  const auto& tanks = ledger.user.equippedTanks;
  const size_t chosen = ledger.user.equippedTankIndex;
  if (auto* tank = chosen < tanks.size() ? ledger.Tank(tanks[chosen]) : nullptr)
    Ledger::Add(tank->techTreePoints, rules.TutorialChestTechTreePoints());
}

Json FinishStep(Call& call) {
  constexpr int kOnboardingPaid = 1, kTutorialChestOpened = 4;
  if (!Finish(StepsOf(call), call.body["finishStep"])) return {};
  const auto is = [&](const char* category, int step) {
    return call.body["category"] == Json(category) && call.body["finishStep"] == Json(step);
  };
  // The client never reports the flags of these two.
  if (is("TutorialRewards", kOnboardingPaid)) {
    call.PlayerLedger().Apply(Catalogue::Current().userProfileData->TutorialCurrencyRewards());
    call.PlayerLedger().user.finishedTutorial = true;
  }
  if (is("TutorialChestRewars", kTutorialChestOpened)) {
    PayTutorialChest(call.PlayerLedger());
    call.PlayerLedger().user.finishedChestsTutorial = true;
  }
  return {};
}

Json FinishSteps(Call& call) {
  for (const Json& step : call.body["finishSteps"].Items()) Finish(StepsOf(call), step);
  return {};
}

Json ResetSteps(Call& call) {
  const Json& category = call.body["category"];
  if (category == Json("TutorialRewards") || category == Json("TutorialChestRewars"))
    throw Refusal{"these steps tell what has been paid"};
  StepsOf(call).clear();
  return {};
}

// The request names no level: it is the one that the player has now.
Json FinishClanTutorial(Call& call) {
  const Def<PlayerLevelData> level = Catalogue::Current().playerLevels.Get(
      UniqueId::ParseOrEmpty(call.Player()["levelId"].AsString()));
  call.Player().Set("lastLevelClanTutorialFinished", level ? level->Level() : 0);
  return {};
}

Handler SetFlag(std::string_view key) {
  return [key](Call& call) {
    call.Player().Set(key, true);
    return Json();
  };
}

void RecordStep(Ledger& ledger, const char* category, int step) {
  std::vector<int>& steps = ledger.user.tutorials[category];
  if (std::ranges::count(steps, step) == 0) steps.push_back(step);
}

// A defeat leads to the workshop, and a victory to the next battle.
void TeachAfterSeventhBattle(Ledger& ledger, const BattleEnd& battle) {
  if (ledger.user.totalBattles != 7 || battle.mode.GameMode() == TankNetwork::GameMode::TeamMatch)
    return;
  battle.Won() ? RecordStep(ledger, "SeventhBattleVictory", 3)
               : RecordStep(ledger, "SeventhBattleFailed", 2);
}

// The first battle with a skill explains it. After it, the first purchase has a bonus to show.
void EndFirstLessons(Ledger& ledger, const BattleEnd&) {
  const auto& troop = ledger.user.equippedTanks;
  const auto* tank = troop.empty() ? nullptr : ledger.Tank(troop.front());
  if (tank && tank->techSkill) RecordStep(ledger, "BattleField", 1);
}

// Keeps what is worn. With the first piece the garage counts up the tank's power.
Handler Wear(std::string sent, std::string kept) {
  return [keep = Keep({{sent, kept}}), sent](Call& call) {
    if (std::ranges::any_of(call.body[sent].Items(),
                            [](const Json& id) { return !IdIn(id).IsEmpty(); }))
      Finish(call.Player().Member("tutorials").Member("PatternSecondEffectDisplay").MakeArray(), 1);
    return keep(call);
  };
}

constexpr std::string_view NameOf(std::string_view route) {
  return route.substr(route.rfind('.') + 1);
}

const Routes kTutorialRoutes("metagame.userHandler",
                             {
                                 {"finishCategoryTutorials", FinishStep},
                                 {"createUserPlease", FinishSteps},
                                 {"setCategoryTutorials", ResetSteps},
                                 {"updateLevelClanTutorial", FinishClanTutorial},
                                 {"setActivePattern",
                                  Wear("equippedPatternsIds", "equippedPatterns")},
                                 {"setActiveDecal", Wear("equippedDecalsIds", "equippedDecals")},
                                 {"finishTutorial", SetFlag("finishedTutorial")},
                                 {"finishChestsTutorial", SetFlag("finishedChestsTutorial")},
#define TUTORIAL_FLAG(Name, key, Report, route) {NameOf(route), SetFlag(#key)},
#include "metagame/session/tutorial_flags.def"
                             });
const OnBattleEnd kTeachAfterSeventhBattle(TeachAfterSeventhBattle);
const OnBattleEnd kEndFirstLessons(EndFirstLessons);

}  // namespace
}  // namespace LocalServer
