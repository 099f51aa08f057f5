/*
 * Shows one rewards panel for either a new rank or a new level. Open fills it from the profile;
 * the panel's close event leads to ClosePopup, which hides it, reports the kind just shown and may
 * schedule the level's turn.
 */
#include "social/ranks/promotion/major_rankup_popup.h"

#include "app/session.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/promotion/rank_up_popup_rewards_controller.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MajorRankupPopup);

void MajorRankupPopup::Wire(Wiring& w) {
  w.On(_rewardsPopup->OnPopupClose, &MajorRankupPopup::ClosePopup);
  w.StartsHidden(_rewardsPopup);
}

void MajorRankupPopup::Init() { Open(UpType::MajorRankUp); }

void MajorRankupPopup::InitLevelUp() {
  // Cleared first, so that closing the level's celebration does not schedule another.
  LaterLevelUp = false;
  Open(UpType::LevelUp);
}

void MajorRankupPopup::Open(UpType type) {
  const User::LocalProfile& player = App::UserProfile();
  _upType = type;
  // Switching the panel off here and on again below is what starts its reveal, even if it was
  // still showing.
  _rewardsPopup->SetActive(false);
  if (type == UpType::LevelUp)
    _rewardsPopup->Setup(player.PlayerLevel());
  else
    _rewardsPopup->Setup(player.Rank());
  _rewardsPopup->SetActive(true);
  _showEvent.Raise();
}

// The popup's own object has nothing to see. It stays active, so that a delayed call can run.
void MajorRankupPopup::DisablePopup() {
  _rewardsPopup->SetActive(false);
  _rewardsPopup->SetPopupAlpha(0);
  _dismissEvent.Raise();
}

void MajorRankupPopup::ClosePopup() {
  DisablePopup();
  Closed.Raise(_upType);
  if (LaterLevelUp) Invoke("InitLevelUp", 0.5f, [this] { InitLevelUp(); });
}
