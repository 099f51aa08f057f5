/*
 * Walks through a list of chests with an index that points at the next closed one. A tap on the
 * open button takes that chest, moves the index on and passes the chest to ChestOpeningView. The
 * ways out are locked on enabling while chests are left, and open with the last one. Setup may
 * replace or extend the list at any time and starts the index again at 0.
 */
#include "social/clans/war/rewards/clan_war_claim_reward_popup.h"

#include "app/catalogue.h"
#include "app/requests/chests.h"
#include "app/services.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarClaimRewardPopUp);

void ClanWarClaimRewardPopUp::Wire(Wiring& w) {
  w.Click(_openButton, &ClanWarClaimRewardPopUp::OpenChest);
  w.Click(_closeButton, &ClanWarClaimRewardPopUp::Back);
  w.Click(_backgroundBackButton, &ClanWarClaimRewardPopUp::Back);
}

void ClanWarClaimRewardPopUp::Setup(std::vector<ChestRewards> rewards, int64_t warLevel) {
  const auto opened = _chestRewards.begin() + static_cast<std::ptrdiff_t>(_rewardIndex);
  // With three chests and an index of 1, the last two stay and the new ones follow them. A closed
  // popup drops its old list instead. The insertion has to come before the move below, which would
  // invalidate the iterator.
  if (ActiveInHierarchy()) rewards.insert(rewards.begin(), opened, _chestRewards.end());
  _chestRewards = std::move(rewards);
  _warLevel = warLevel;
  _rewardIndex = 0;
  PrepareChest();
}

void ClanWarClaimRewardPopUp::OnEnabled() {
  // An empty list unlocks the exits at once, since no tap on a chest could do so later.
  EnableBacks(_rewardIndex >= _chestRewards.size());
  PrepareChest();
}

void ClanWarClaimRewardPopUp::OnDisabled() {
  Window::OnDisabled();
  _chestPicture->SetSprite({});
}

void ClanWarClaimRewardPopUp::EnableBacks(bool enable) {
  _closeButton->SetActive(enable);
  _backgroundBackButton->SetInteractable(enable);
  SetAllowEscape(enable);
}

void ClanWarClaimRewardPopUp::PrepareChest() {
  _openButton->SetActive(_rewardIndex < _chestRewards.size());
  if (_rewardIndex >= _chestRewards.size()) return;
  const Def<ChestData> chest = App::Chests().Get(_chestRewards[_rewardIndex].chestId);
  if (!chest) return;
  _chestPicture->SetSprite(chest->Thumbnail());
  // War level 3 is written as "03".
  _chestTitle->SetText(
      Format(chest->Title(), _warLevel < 0 ? std::string() : Format("{0:00}", _warLevel)));
}

void ClanWarClaimRewardPopUp::OpenChest() {
  ui::Sounds().PlaySideBarButtons();
  OpenChestInternal(true);
}

void ClanWarClaimRewardPopUp::OpenChestInternal(bool closeTopWindow) {
  if (_rewardIndex >= _chestRewards.size()) return;
  // The chest is copied and the index moved before anything else happens, so the test for the last
  // chest already counts this one: of two chests, the second call finds 2 == 2.
  const ChestRewards chest = _chestRewards[_rewardIndex++];
  const bool isLast = _rewardIndex == _chestRewards.size();
  // The inventory is asked for once for the whole list, not after each chest. The popup closes
  // before the opening view is shown below.
  if (isLast) {
    EnableBacks(true);
    if (ActiveInHierarchy()) App::GetInventory();
    if (closeTopWindow) App::ScreenManager()->Close(this);
  }
  ui::Get<ChestOpeningView>()->ShowMultipleChestsView({chest});
  if (!isLast) PrepareChest();
}
