/*
 * Keeps the offer of revenge from the moment the killer is known until the room has answered.
 * Setup stores the killer, and RespwanShow slides the panel in if there is one and his revenge is
 * not bought yet, so Setup has to come first. A click passes through Revenge to the HUD, and the
 * answer returns as OnBought or OnRefused. Show and Hide keep _shown, which stops a second Hide
 * and prevents the button from being enabled while the panel is away.
 */
#include "match/respawn/revenge_hud.h"

#include "app/requests/tutorial_records.h"
#include "app/session.h"
#include "battle/battle_host.h"
#include "battle/records/battle_profile.h"
#include "battle/records/tank_rests.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/match.h"
#include "data/missions/new_mission_data.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "match/hud/game_hud.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RevengeHUD);

namespace {

constexpr float kTipSeconds = 5;

int Cost() { return GameHud::Find()->GetRevengeCost(); }

}  // namespace

void RevengeHUD::Wire(Wiring& w) {
  w.Click(_revengeButton, &RevengeHUD::Revenge);
  w.StartsHidden(_errorTips, _firstTipTutorial, _freeTipEffect, _revengePriceTextUE);
}

// Setup treats a locked offer like a missing killer, so this decides once per killer and not at
// each respawn.
bool RevengeHUD::Unlocked() {
  return App::UserProfile().Stats().Battles > 0 && !Session().ChampionshipEntry &&
         !Session().IsIntegralWarMode();
}

bool RevengeHUD::CanBuyRevenge() {
  // A free revenge passes whatever the balance is.
  return Cost() < 1 || App::UserProfile().HardCurrency() >= Cost();
}

void RevengeHUD::Setup(TankController* killer) {
  _revengeController = Unlocked() ? killer : nullptr;
  // A purchase counts for one killer; the next one must be bought anew.
  _trackingEnemy = false;
  if (!_revengeController) return Hide();
  // Tags in a nickname are escaped, so that they cannot alter the look of the message.
  _message->SetText(
      _messageKey.GetLocalized(Utils::EscapeTags(killer->UserProfile()->Profile().Nickname())));
}

void RevengeHUD::FollowRoom(const TankNetwork::TankRests& told) {
  TankController* own = Session().LocalController();
  // An offer that exists already is kept, and a negative id names no killer.
  if (_revengeController || !own || told.killedBy < 0 || Session().IsBountyWarMode()) return;
  // He has no life left. While the kill camera flies, his tank still counts as alive.
  if (own->DontRespawn()) return;
  TankController* killer = Session().TankControllerFromId(told.killedBy);
  if (!killer || killer == own) return;
  own->SetWhoKilledMe(told.killedBy);
  Setup(killer);
  // Has to follow Setup, which clears the flag.
  _trackingEnemy = _revengeController && told.isRevengeBought;
  Hud().SetEnergyBarsRevengeIcon(told.killedBy);
  // A living player gets the panel now; for a dead one it comes when the respawn window closes.
  if (own->IsAlive()) RespwanShow();
}

void RevengeHUD::ShowPrice() {
  // Remembered so that OnFrame can redraw the price when the VIP state changes while the panel is
  // open.
  _currHasVip = App::UserProfile().HasVip();
  _revengePriceRoot->SetActive(Cost() > 0);
  _revengePriceText->SetText(std::to_string(Cost()));
  _revengePriceTextUE->SetText(fmt::format("-{}", Cost()));
  _freeTipEffect->SetActive(Cost() == 0 && !_currHasVip);
}

void RevengeHUD::OnFrame() {
  if (!_shown) return;
  if (!_revengeController) return Hide();
  if (App::UserProfile().HasVip() != _currHasVip) ShowPrice();
}

void RevengeHUD::RespwanShow() {
  if (_revengeController && !_trackingEnemy) Show();
}

void RevengeHUD::Show() {
  _shown = true;
  SetKillFeedRoot(false);
  ShowPrice();
  _root->SetActive(true);
  // Locked until Arrive, so a click during the slide does nothing.
  _revengeButton->SetInteractable(false);
  Slide(true, 0.33f, [this] { Arrive(); });
}

void RevengeHUD::Arrive() {
  _revengeButton->SetInteractable(true);
  const bool isFirst = !App::GetTutorialsDate(TutorialType::Revenge, 1), isFree = Cost() == 0;
  // VIPs get no tip, and neither does a free first offer, which has the tutorial's tip instead. A
  // later free offer shows the first text, a paid one the second.
  if (!_currHasVip && !(isFree && isFirst)) ShowTip(isFree ? _tips1Key : _tips2Key);
  if (!isFirst) return;
  App::RecordTutorialStepDateResponse(TutorialType::Revenge, 1);
  _firstTipTutorial->SetActive(true);
  // Repeated now that the tutorial's tip is active, which moves the kill feed below it.
  SetKillFeedRoot(false);
  Invoke("HideTutorialTips", kTipSeconds, [this] { HideTutorialTips(); });
}

void RevengeHUD::Hide() {
  if (!std::exchange(_shown, false)) return;
  _revengeButton->SetInteractable(false);
  HideErrorTips();
  HideTutorialTips();
  // The root stays active until the slide ends, as the movement could not be seen otherwise.
  Slide(false, 1, [this] {
    _root->SetActive(false);
    SetKillFeedRoot(!Session().IsBountyWarMode() && !Session().IsIntegralWarMode());
  });
}

void RevengeHUD::SetKillFeedRoot(bool center) {
  if (!_killFeedRoot) return;
  _killFeedRoot->SetParent((center                            ? _killFeedCenterPanel
                            : _firstTipTutorial->ActiveSelf() ? _killFeedBelowTip
                                                              : _killFeedBottomPanel)
                               .Get());
  // Fits the feed to the parent it has just been given.
  RectOf(_killFeedRoot).Stretch();
}

// Moves the panel between its own place and a place beyond the screen's right edge.
void RevengeHUD::Slide(bool in, float seconds, std::function<void()> then) {
  RectTransform& root = RectOf(_root);
  CanvasGroup& group = _root->GetOrAddComponent<CanvasGroup>();
  // Stops a slide that is still running, so that Hide during Show does not pull the panel both
  // ways.
  KillTweens(root);
  KillTweens(group);
  // Only the way in has a fixed start. The way out begins wherever the panel is, even halfway.
  if (in) {
    root.SetAnchoredX(root.Width());
    group.SetAlpha(0);
  }
  TweenAlpha(group, in ? 1 : 0, seconds, {.ease = Ease::InOutSine});
  TweenAnchoredX(root, in ? 0 : root.Width(), seconds, {.onComplete = std::move(then)});
}

void RevengeHUD::ShowTip(const LocalizationKey& tip) {
  _errorTips->SetActive(true);
  _errorTipsText->SetText(tip.GetLocalized());
  // Without this the timer of an earlier tip would cut the new one short: for tips at 0 and 3
  // seconds, the second stays until 8, not 5.
  CancelInvoke("HideErrorTips");
  Invoke("HideErrorTips", kTipSeconds, [this] { HideErrorTips(); });
}

void RevengeHUD::HideErrorTips() { _errorTips->SetActive(false); }
void RevengeHUD::HideTutorialTips() {
  if (!_firstTipTutorial->ActiveSelf()) return;
  _firstTipTutorial->SetActive(false);
  // With the tip gone, this puts the kill feed back at the bottom panel.
  SetKillFeedRoot(false);
}

void RevengeHUD::Revenge() {
  GameHud& hud = *GameHud::Find();
  if (const TankController* own = hud.LocalPlayerTank(); own && own->IsDead()) return;
  HideErrorTips();
  HideTutorialTips();
  const int cost = Cost(), balance = App::UserProfile().HardCurrency();
  Analytics::SendClickedRevengeThinkingLogEvent(cost);
  Analytics::SendItemChangeThinkingLogEvent("", "Hard", "consume", cost, balance, balance - cost,
                                            "RevengeCost", "unKnow");
  if (!CanBuyRevenge() || !_revengeController) return ShowTip(_tips3Key);
  // Must precede TryRevenge, which can call OnRefused before it returns. In the other order a
  // failed request would leave the button locked.
  _revengeButton->SetInteractable(false);
  hud.TryRevenge();
}

// Enables the button only while the panel is shown.
void RevengeHUD::OnRefused() { _revengeButton->SetInteractable(_shown); }

void RevengeHUD::OnBought() {
  BattleHost::Current().UpDateNewMissionProgress(NewMissionType::NEWREVENGE, 0);
  _trackingEnemy = true;
  Hide();
  // Its animation plays whenever the object is switched on.
  _revengePriceTextUE->SetActive(false);
  // Switched off and on to start the animation again, but only if there was a price to show.
  _revengePriceTextUE->SetActive(_revengePriceRoot->ActiveSelf());
  if (_revengeController) Hud().SetEnergyBarsRevengeIcon(_revengeController->UserId());
}
