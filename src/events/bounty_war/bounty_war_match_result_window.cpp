/*
 * Fills in the outcome of a battle and, after a double battle, lets the kills climb to twice their
 * number. The kills and the double flag have to be set before Show, which picks the icons by the
 * flag and schedules PlayDigitalJump, and that starts from the stored kills. The button hides the
 * window and then raises Closed.
 */
#include "events/bounty_war/bounty_war_match_result_window.h"

#include "app/session.h"
#include "data/progress/vip_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_prizes.h"
#include "profile/local_profile.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarMatchResultWindow);

namespace {

constexpr float kJumpDelay = 0.8f;

}  // namespace

void BountyWarMatchResultWindow::Wire(Wiring& w) {
  w.Click(_continueButton, [this] {
    SetActive(false);
    Closed.Raise();
  });
  w.StartsHidden(_doubleIcon, _militaryCard);
}

void BountyWarMatchResultWindow::SetTitle(std::string_view modeType) {
  _battleModeText->SetText(std::string(modeType));
}

void BountyWarMatchResultWindow::SetRank(int place) {
  // Place 2 takes kMedals[1] and shows a plain "2", while place 4 has no medal and gets the text
  // of PlaceText. The lower bound keeps a place of 0 from reading index -1.
  const bool hasMedal = place >= 1 && place <= std::ssize(BountyWar::kMedals);
  _rankIconPanel->SetActive(hasMedal);
  if (hasMedal) _rankIconPanel->SetColor(BountyWar::kMedals[place - 1]);
  _rankText->SetText(hasMedal ? std::to_string(place) : BountyWar::PlaceText(place));
  _rankText->SetColor(hasMedal ? ui::Theme::kInk : Color::White());

  const auto war = App::ChampionshipManager().BountyWarChampionship();
  // Without a war the count is 0, which hides the card.
  const int medals = war ? war->MedalsFor(place) : 0;
  _militaryCard->SetActive(medals > 0);
  _militaryText->SetText(std::to_string(medals));
}

void BountyWarMatchResultWindow::SetScore(int kills, int deaths) {
  _kills = kills;
  _killText->SetText(std::to_string(kills));
  _deadText->SetText(std::to_string(deaths));
}

void BountyWarMatchResultWindow::SetReward(const LootAmounts& loot) {
  const User::LocalProfile& player = App::UserProfile();
  // The part of the multiplier above 1, in whole percent: 1.5 gives (1.5 - 1) * 100 = 50, shown as
  // "VIP +50%".
  const int bonus =
      player.HasVip() ? RoundToInt((User::Profile::Data().BattleRewardMultiplier() - 1) * 100) : 0;
  ui::ShowOrHide(*_vipBonusText, player.HasVip() ? fmt::format("VIP +{}%", bonus) : "");
  _pickUpBg->SetColor(player.HasVip() ? _vipPickUpBgColor : _normalPickUpBgColor);
  _scText->SetText(fmt::format("x{}", player.HasVip() ? loot.softPremium : loot.soft));
  _starText->SetText(fmt::format("x{}", loot.score));
  _hcText->SetText(fmt::format("x{}", loot.hard));
  _gasText->SetText(fmt::format("x{}", loot.gas));
}

void BountyWarMatchResultWindow::Show() {
  SetActive(true);
  _doubleIcon->SetActive(_isDoubleBattle);
  _killImage->SetSprite(_isDoubleBattle ? _doubleKillSpirte : _normalKillSpirte);
  // The delay leaves the plain count on view for a moment before it climbs.
  if (_isDoubleBattle) Invoke("DigitalJump", kJumpDelay, [this] { PlayDigitalJump(); });
}

// The destroyed tanks count up to twice as many.
void BountyWarMatchResultWindow::PlayDigitalJump() {
  ui::Animate(*_doubleIcon, "stamp");
  Doubling.Raise();
  // 7 kills run from 7 to 14. _kills itself keeps the 7, so a second run starts from the same
  // number.
  TweenInt(*_killText, _kills, _kills * 2, _digitalJumpDuration,
           [this](int kills) { _killText->SetText(std::to_string(kills)); });
}
