/*
 * Fills the waiting screen of a bounty war battle and handles the popup that comes before a
 * battle. The window adds a title, a random tip and the commander that can be won to the base
 * class's screen, and reports the start and end of a map download before the base class handles
 * them. The popup closes itself, then leads to the store or on to the battle.
 */
#include "events/bounty_war/bounty_war_join_match_window.h"

#include "app/services.h"
#include "core/analytics/events/competition.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_store_window.h"
#include "events/championship/championship_content.h"
#include "events/championship/championship_data.h"
#include "garage/level_select/level_select_controller.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarJoinMatchWindow);
REGISTER_COMPONENT(BountyWarBattleTipPopup);

std::string BountyWarJoinMatchWindow::Tip() const {
  // Must match the number of tip texts. They are numbered from 1, so a draw of 0 gives
  // "bountyWar.tip1".
  constexpr int kTips = 4;
  return LocalizationKey(fmt::format("bountyWar.tip{}", Random::Shared().Range(0, kTips) + 1))
      .GetLocalized();
}

void BountyWarJoinMatchWindow::Show() {
  EventJoinMatchWindow::Show();
  const ChampionshipManager& championships = App::ChampionshipManager();
  // Any round other than Round2 is titled as the qualifier.
  const bool isFinal = championships.BountyWarPlayerRound() == ChampionshipRoundType::Round2;
  // The name of the round is translated first and then inserted into the translated title.
  _titleText->SetText(
      LocalizationKey("competition.bountyWar")
          .GetLocalized(LocalizationKey(isFinal ? "competition.finals" : "competition.qualifier")
                            .GetLocalized()));
  const auto war = championships.BountyWarChampionship();
  const Def<TokenData> fragment = war ? war->RewardCommanderFragment() : nullptr;
  // Covers both a missing war and a war without such a reward. The picture and name then stay as
  // they are.
  if (!fragment) return;
  _commander->SetSprite(fragment->Thumbnail());
  _commanderName->SetText(
      LocalizationKey("loading.bountyWar").GetLocalized(war->RewardCommanderName()));
}

void BountyWarJoinMatchWindow::DownloadNeeded() {
  Analytics::SendBeginBountyWarDownloadMapThinkingLogEvent();
  EventJoinMatchWindow::DownloadNeeded();
}

void BountyWarJoinMatchWindow::DownloadFinished() {
  Analytics::SendEndBountyWarDownloadMapThinkingLogEvent();
  EventJoinMatchWindow::DownloadFinished();
}

void BountyWarBattleTipPopup::Wire(Wiring& w) {
  w.Control("Store", &BountyWarBattleTipPopup::GoToStore);
  w.Control("Battle", &BountyWarBattleTipPopup::GoToBattle);
}

void BountyWarBattleTipPopup::GoToStore() {
  App::ScreenManager()->Close(this);
  BountyWarStoreWindow::Open();
}

void BountyWarBattleTipPopup::GoToBattle() {
  App::ScreenManager()->Close(this);
  ui::Get<LevelSelectController>()->ChampionshipContent().GoToBattleForBountyWar(true);
}
