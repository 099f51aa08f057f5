#include "events/integral_war/integral_war_manager.h"

#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(IntegralWarManager);

void IntegralWarManager::CopyTo(const HandlerResponses::UserPlayingMode& mode) {
  Pending("the points war");
}

std::optional<DateTime> IntegralWarManager::TokenExpireDate() const {
  Pending("the points war");
  return std::nullopt;
}

bool IntegralWarManager::IsAvailable() {
  Pending("the points war");
  return false;
}

bool IntegralWarManager::IntegralWarActive() const {
  Pending("the points war");
  return false;
}

TimeSpan IntegralWarManager::IntegralWarDuration() const {
  Pending("the points war");
  return {};
}

void IntegralWarManager::GetGetIntegralWarData() { Pending("the points war"); }
void IntegralWarManager::BuyIntegralWarBattleCount() { Pending("the points war"); }
