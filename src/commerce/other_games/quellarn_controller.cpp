/*
 * Keeps what is being promoted and works out whether a battle's results may offer a reward for it.
 * Its start also starts the manager, which later hands the choice over through `SetData`. Until
 * then there is neither an icon nor a reward.
 */
#include "commerce/other_games/quellarn_controller.h"

#include "app/session.h"
#include "battle/session/tank_network_manager.h"
#include "data/modes/game_rules.h"
#include "engine/device/device.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(QuellarnController);

namespace {

constexpr int kLevelWithoutPromotion = 4;

}  // namespace

void QuellarnController::OnStart() { App::Get<Zorvane::Quellarn::QuellarnManager>().Init(); }

Asset<Sprite> QuellarnController::GetIcon() const {
  return _config ? App::Get<Zorvane::Quellarn::QuellarnManager>().CachedIcon(_config->icon)
                 : Asset<Sprite>();
}

bool QuellarnController::RewardAvailable() const {
  using enum TankNetwork::GameMode;
  const User::LocalProfile& profile = App::UserProfile();
  const TankNetwork::GameRulesInfo* rules = Session().GameRules();
  const bool isForMode = rules && (rules->Mode() == FreeForAll || rules->Mode() == DeathMatch ||
                                   rules->Mode() == TeamMatch);
  // Level 4 is still too low and level 5 is the first that qualifies.
  if (profile.Level() <= kLevelWithoutPromotion || !isForMode || !_config) return false;
  const auto* record = profile.ExtendRecordData();
  // A rewarded application is recognised by its full link, so a changed link counts as a new one.
  // A player without a record has not been rewarded yet.
  return !record || std::ranges::count(record->quellarn, _config->url,
                                       &HandlerResponses::UserQuellarnRequest::itemId) == 0;
}

void QuellarnController::GotoUrl(const std::string& url) { Service<Device>().OpenUrl(url); }
