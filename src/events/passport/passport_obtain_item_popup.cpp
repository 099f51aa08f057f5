/*
 * Reveals a booked claim and offers the extra track to a player who lacks it. `Setup` fills the
 * locked part, hands the claimed rewards to the base popup and arranges for the chests to open.
 * `PurchaseExtra` relies on the `_category` that `Setup` has stored, so `Setup` must come first.
 */
#include "events/passport/passport_obtain_item_popup.h"

#include "app/catalogue.h"
#include "data/rewards/annexes.h"
#include "data/themes/pass_port_ui_data.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_purchase_popup.h"
#include "events/passport/passport_tiles.h"
#include "events/passport/passport_util.h"
#include "events/passport/passport_window.h"
#include "garage/chests/opening/chest_opening_bg_view.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/events/military_merit.h"

REGISTER_COMPONENT(PassportObtainItemPopup);

namespace {

// Opens the chests in front of the season's picture.
void OpenChests(const std::vector<HandlerResponses::ChestRewards>& chests, UniqueId season) {
  if (chests.empty()) return;
  const auto view = ui::Get<ChestOpeningView>();
  view->ShowMultipleChestsView(chests);
  // The picture is applied in a callback, and the view may be gone by then, hence the test of
  // `view`.
  App::CurrentPassPortUiData(season.ToString(), [view](const Def<PassPortUIData>& theme) {
    if (view && theme && theme->BuyLevelWindowBg())
      view->Background().Setup(theme->BuyLevelWindowBg(), true);
  });
}

}  // namespace

void PassportObtainItemPopup::Wire(Wiring& w) {
  ObtainItemPopupView::Wire(w);
  w.Click(_buyExtraPassButton, &PassportObtainItemPopup::PurchaseExtra);
}

// The result must carry a pass record, as it is read without a test.
void PassportObtainItemPopup::Setup(const HandlerResponses::MilitaryMeritResult& result) {
  const HandlerResponses::MilitaryMerit& pass = *result.militaryMerit;
  _category = pass.category;
  LocalAnnex missed;
  if (!pass.hasExtraRewards) {
    // Adds up the extra side of the levels in the pool. With the track owned, the loop is skipped
    // and `missed` stays empty, so no locked rewards are listed.
    for (const User::MilitaryMeritContent* level : PassportUtil::GetAccumulationRewardPool(&pass))
      Utils::EmailAnnexMerge(missed, level->extraRewards);
  }
  const auto looks = Rewards::LooksOf(missed, ui::RewardState::Locked);
  _extraRewardsLockedTipPanel->SetActive(!pass.hasExtraRewards);
  const LocalizationKey* const tips[] = {&_category0RewardTipsKey, &_category1RewardTipsKey,
                                         &_category2RewardTipsKey};
  const LocalizationKey* const buy[] = {&_category0BuyKey, &_category1BuyKey, &_category2BuyKey};
  // Keeps the index within the three texts, whatever category the server sends.
  const int texts = std::clamp(_category, 0, 2);
  _extraRewardTipsText->SetText(tips[texts]->GetLocalized());
  _buyText->SetText(buy[texts]->GetLocalized());
  ShowOnTiles(_lockedItems, *_extraRewardItem, *_lockedItemParent, looks);

  App::CurrentPassPortUiData(pass.eventId.ToString(),
                             [self = Ref(this)](const Def<PassPortUIData>& theme) {
                               if (self && theme && theme->BuyLevelWindowBg())
                                 self->_bgIcon->SetSprite(theme->BuyLevelWindowBg());
                             });

  const auto& chests = result.chestRewards.chestRewards;
  Resets();
  // This also presents a new tank.
  ObtainData = ChangeToObtainItemData(PassportManager::RewardsOf(result));
  // The chests wait for the popup to close if there is something to reveal, and open at once if
  // not. The callback holds its own copy of the list, because `chests` only refers into `result`,
  // which may be gone by then.
  if (FinishAdd())
    SetupCloseCallback([chests, season = pass.eventId] { OpenChests(chests, season); });
  else
    OpenChests(chests, pass.eventId);
}

void PassportObtainItemPopup::PurchaseExtra() {
  if (_category == User::Activity::MilitaryMeritCategory_1)
    MilitaryMeritWindow->NeedCollectAllReward = true;
  else if (_category == User::Activity::MilitaryMeritCategory_0)
    ui::Get<PassportWindow>()->NeedCollectAllReward = true;
  Close();
  // Category 0 lets the player choose between two packs in a popup. The others order the single
  // pack that `TrackPack` picks.
  if (_category == User::Activity::MilitaryMeritCategory_0)
    return PassportPurchaseExtraPopup::Open(_category);
  App::Get<PassportManager>().BuyExtraTrack(_category, PassportManager::TrackPack(_category));
}
