/*
 * Reports a run through the tower as module events, and a passed mine floor as a service event.
 * The tower functions only name their event and list its own parameters; LogTower puts the
 * player's state in front of these and hands everything to the module. Nothing is kept between
 * calls, so the order and number of events are up to the callers.
 */
#include "core/analytics/events/commerce/tower.h"

#include <fmt/ranges.h>

#include "core/analytics/module.h"
#include "core/analytics/player.h"

namespace Analytics {
namespace {

void LogTower(Text name, UniqueId towerId, Params own) {
  // One reading of the player serves all the fields below, so the balances and the tier in an
  // event belong together.
  const Player player = PlayerOrBlank();
  Params parameters{{"PlayerId", player.publicId},
                    {"TowerId", towerId},
                    {"PlayerHardCurrency", player.hardCurrency},
                    {"PlayerSoftCurrency", player.softCurrency},
                    {"MaxTankTier", player.maxTankTier}};
  parameters.Add(std::move(own));
  ZRV::Modules::Analytics::LogEvent(name, std::move(parameters));
}

}  // namespace

void EnteredTowerOfFortune(UniqueId towerId, int entryFee, bool freeEntry) {
  LogTower("EnteredTowerOfFortune", towerId, {{"EntryFee", entryFee}, {"FreeEntry", freeEntry}});
}

void NewTowerLevel(UniqueId towerId, int towerLevel) {
  LogTower("NewTowerLevel", towerId, {{"TowerLevel", towerLevel}});
}

void TowerCardClick(UniqueId towerId, int clickNumber, Text selectedCard,
                    const std::vector<std::string>& showedCards) {
  // Cards "A" and "B" give "[A], [B]": the separator closes one bracket and opens the next, and
  // the format adds the outer pair. An empty list is handled apart, as it would otherwise come out
  // as "[]".
  const std::string showed =
      showedCards.empty() ? "" : fmt::format("[{}]", fmt::join(showedCards, "], ["));
  LogTower("TowerCardClick", towerId,
           {{"ClickNumber", clickNumber}, {"SelectedCard", selectedCard}, {"ShowedCards", showed}});
}

void TowerContinue(UniqueId towerId, int towerLevel, int price, int continueCount) {
  LogTower("TowerContinue", towerId,
           {{"TowerLevel", towerLevel}, {"Price", price}, {"ContinueCount", continueCount}});
}

void WonTowerOfFortune(UniqueId towerId, int maxLevelAchieved, Text rewards) {
  LogTower("WonTowerOfFortune", towerId,
           {{"MaxLevelAchieved", maxLevelAchieved}, {"Prizes", rewards}});
}

void LostTowerOfFortune(UniqueId towerId, int maxLevelAchieved) {
  LogTower("LostTowerOfFortune", towerId, {{"MaxLevelAchieved", maxLevelAchieved}});
}

void PassFloorMineClearance(int passFloor) {
  // This goes to the service directly, so it carries neither a tower id nor the balances that
  // LogTower adds.
  if (passFloor != 0) ThinkingLogEvent("mineClearance_passFloorl", {{"passFloor", passFloor}});
}

}  // namespace Analytics
