/*
 * Adds a driver component to a bot's tank, chosen by mode, and sets it up with a level and a chat
 * handler. The level is fixed for offline bots, given by name for PvE, and otherwise drawn, with
 * odds of its own for the bounty war. Separately, it picks a bot's flag under an A/B test.
 */
#include "battle/bots/bot_factory.h"

#include "battle/battle_random.h"
#include "battle/bots/ai_variants.h"
#include "battle/tank/tank_controller.h"
#include "core/random/random_picks.h"
#include "data/progress/flag_data.h"
#include "platform/ab_tests/ab_tests.h"

namespace {

using enum BotDifficulty;

template <class Driver>
AIController& Attach(TankController& tank, BotDifficulty difficulty, BotChatHandlerPtr chat) {
  AIController& driver = tank.Object().AddComponent<Driver>();
  driver.RegisterControlable(tank);
  driver.SetDifficulty(difficulty);
  driver.SetBotChatHandler(std::move(chat));
  return driver;
}

BotDifficulty DrawBountyWarDifficulty() {
  const float draw = BattleRandom::Current().Value();
  // The cuts at 0.2 and 0.7 give odds of about 20, 50 and 30 percent.
  return draw < 0.2f ? BountyWarEasy : draw < 0.7f ? BountyWarMedium : BountyWarHard;
}

}  // namespace

AIController& BotFactory::AddOfflineBot(TankController& tank) {
  return Attach<AIControllerClient>(tank, Dummy, NullBotChatHandler::Instance());
}

AIController& BotFactory::AddBot(TankController& tank, GameMode mode, float exp,
                                 BotChatHandlerPtr chat) {
  // `exp` has no effect in the bounty war.
  const BotDifficulty level =
      mode == GameMode::BountyWarMatch ? DrawBountyWarDifficulty() : GetBotDifficulty(exp);
  if (mode == GameMode::CaptureTheFlag) return Attach<AIControllerCTF>(tank, level, chat);
  if (mode == GameMode::Conquest) return Attach<AIControllerConquest>(tank, level, chat);
  return Attach<AIController>(tank, level, chat);
}

AIController& BotFactory::AddPveBot(TankController& tank, BotChatHandlerPtr chat,
                                    std::string_view difficulty) {
  const BotDifficulty level = difficulty == "Easy"     ? Easy
                              : difficulty == "Medium" ? Medium
                              : difficulty == "Hard"   ? Hard
                                                       : Dummy;
  return Attach<AIController>(tank, level, std::move(chat));
}

BotDifficulty BotFactory::GetBotDifficulty(float exp) {
  // A value below 1 shrinks under a larger exponent: 0.5 stays 0.5 for an `exp` of 1 and gives
  // Hard, 0.25 for 2 gives Medium, and 0.0625 for 4 gives Easy.
  const float draw = std::pow(BattleRandom::Current().Value(), exp);
  return draw > 0.4f ? Hard : draw > 0.1f ? Medium : Easy;
}

Def<FlagData> BotFlagAbTestHelper::GetBotFlag(const Def<FlagData>& userFlag) {
  using namespace ABTestManager;
  const auto config = GetConfig<BotFlagConfig>(Test::BotsCountryFlag);
  if (!config.Enabled) return nullptr;
  // With `EnemyFlag` off the bot carries the player's own flag.
  return config.EnemyFlag ? GetEnemyFlag(userFlag) : userFlag;
}

Def<FlagData> BotFlagAbTestHelper::GetEnemyFlag(const Def<FlagData>& userFlag) {
  return userFlag ? RandomElementUsing(userFlag->Enemys(), BattleRandom::Current()) : nullptr;
}
