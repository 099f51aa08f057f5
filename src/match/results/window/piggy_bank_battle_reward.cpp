/*
 * Animates a burst of gems and runs the timed panel about the piggy bank. DiamondSpreadManager
 * starts one routine for each gem, which takes it from the centre to a random place, lets it rest
 * and sends it to the target. PiggyBankBattleReward remembers a Filled event until it is shown,
 * picks its title by it, and closes through Finish after a fixed time or on Skip. Finish also runs
 * when there is no bank, so whoever waits for Finished is not left waiting.
 */
#include "match/results/window/piggy_bank_battle_reward.h"

#include "app/session.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DiamondSpreadManager);
REGISTER_COMPONENT(PiggyBankBattleReward);

namespace {

constexpr size_t kDiamonds = 10;
constexpr float kDiamondStagger = 0.0333f, kStaggerSpread = 0.03f;
constexpr float kPiggyRewardSeconds = 2.8f;

}  // namespace

void DiamondSpreadManager::Defaults() { _diamonds.resize(kDiamonds); }

void DiamondSpreadManager::Play() {
  // Ends flights still running from an earlier burst, so that two routines do not move the same
  // gem.
  StopAll();
  Random& random = Random::Shared();
  const Vector2 centre = _circleCenter->AnchoredPosition();
  float stagger = 0;
  for (const Ref<Image>& gem : _diamonds) {
    const Vector2 place = centre + random.InsideUnitCircle() * _radius;
    gem->SetActive(true);
    RectOf(*gem).SetAnchoredPosition(centre);
    // The middle leg has the same target as the first, so it is the rest. The stagger lengthens it
    // from gem to gem: without the random part, the first rests 0.5 s and the tenth about 1.1 s.
    Start(Fly(gem, {{place, _timeToGetToCircle},
                    {place, 2 * stagger + _delayAtCircle},
                    {_finalTarget->AnchoredPosition(), _timeToFinalPosition}}));
    // The random part is smaller than the fixed step, so each step stays positive, between 0.0033
    // and 0.0633, and later gems always rest longer.
    stagger += kDiamondStagger + random.Range(-kStaggerSpread, kStaggerSpread);
  }
}

// A gem fades in during most of its first leg, and out during the first half of its last.
Routine DiamondSpreadManager::Fly(Ref<Image> gem, std::vector<PathNode> nodes) {
  constexpr float kFadeInShare = 0.8f, kFadeOutShare = 0.5f;
  for (size_t leg = 0; leg < nodes.size(); ++leg) {
    const PathNode node = nodes[leg];
    // A leg of zero length skips the loop, which also avoids dividing by zero.
    for (float time = 0; time < node.FlightTime; time += Time::DeltaTime()) {
      RectTransform& rect = RectOf(*gem);
      // The blend starts from the current position and not from the start of the leg, so the gem
      // covers most of the way early and then settles.
      rect.SetAnchoredPosition(Lerp(rect.AnchoredPosition(), node.Target, time / node.FlightTime));
      const float share = time / node.FlightTime;
      if (leg == 0) gem->SetAlpha(Clamp01(share / kFadeInShare));
      if (leg + 1 == nodes.size()) gem->SetAlpha(1 - Clamp01(share / kFadeOutShare));
      co_await NextFrame{};
    }
  }
  gem->SetActive(false);
}

void PiggyBankBattleReward::Wire(Wiring& w) {
  w.Control("Skip", &PiggyBankBattleReward::Finish);
  // A battle without the application has no bank.
  if (App::IsValid())
    w.On(App::PiggyBankManager().FilledBankEvent, &PiggyBankBattleReward::OnPiggyBankSynced);
}

void PiggyBankBattleReward::OnPiggyBankSynced(PiggyBank::PiggyEvent type) {
  if (type == PiggyBank::PiggyEvent::Filled) _filledBank = true;
}

void PiggyBankBattleReward::Show() {
  const auto bank = App::PiggyBankManager().GetCurrentBankInfo();
  if (!bank) return Finish();
  // The bank counts as new when it is empty or holds just one deposit, for instance a load of 20
  // with a deposit of 20. A full bank takes precedence in the title.
  const bool isNew = bank->BankLoad == 0 || bank->BankLoad == bank->BattleDeposit;
  SetActive(true);
  _title->SetText(LocalizationKey(_filledBank ? "piggyBank.full"
                                  : isNew     ? "piggyBank.new"
                                              : "piggyBank.title")
                      .GetLocalized());
  _wonBattleDepositText->SetText(
      LocalizationKey("piggyBank.deposit").GetLocalized(bank->BattleDeposit));
  Start(Play());
}

Routine PiggyBankBattleReward::Play() {
  co_await Seconds{kPiggyRewardSeconds};
  Finish();
}

void PiggyBankBattleReward::Finish() {
  // Reset here so that one Filled event affects a single showing.
  _filledBank = false;
  SetActive(false);
  Finished.Raise();
}
