/*
 * Shows the rewards of a VIP offer and lets the player claim them or go to the subscriptions.
 * Setup takes the offer, chooses the button by whether it can be claimed, and builds one cell for
 * each reward that SortedRewards returns. The cells show themselves from their entries. A
 * successful claim or the end of the offer's time closes the popup.
 */
#include "commerce/vip/vip_offer_popup.h"

#include "app/services.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/store/window/store_window.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/gear/ammo_data.h"
#include "data/rewards/annexes.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_utils.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/store/special_offer.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

namespace {

// The lower the key, the earlier the reward is shown. Kinds that share a key keep the order in
// which they came, because the sort is stable.
int VipOfferSortKey(const PassportUtil::RewardEntry& entry) {
  using enum PassportUtil::PassportRewardItemType;
  switch (entry.kind) {
    case Tanks:
      return 0;
    case Patterns:
      return 1;
    case Decals:
      return 2;
    case TankToken:
      return 3;
    case Chests:
      // Chests with a higher type value come first: type 5 gives 194 and type 1 gives 198, both
      // ahead of the hard currency at 200.
      return 199 - std::to_underlying(entry.item.As<ChestData>()->ChestType());
    case HardCurrency:
      return 200;
    case SoftCurrency:
      return 201;
    case TankShredCurrency:
      return 202;
    case Energy:
    case TechTreePoints:
    case LocalTechTreePoints:
    case Score:
    case VipPoints:
      return 203;
    case UnlimitedEnergies:
      return 204;
    case Ammos: {
      const std::string& acronym = entry.item.As<AmmoData>()->Acronym();
      // Ammunition follows the currencies. Acronyms not named here get 300 and so come before HE,
      // ROCKET and S-AP.
      return acronym == "HE" ? 301 : acronym == "ROCKET" ? 302 : acronym == "S-AP" ? 303 : 300;
    }
    default:
      // Kinds without a place of their own go last and are the first to be cut when there are too
      // many.
      return std::numeric_limits<int>::max();
  }
}

}  // namespace

REGISTER_COMPONENT(VipOfferRewardItem);
REGISTER_COMPONENT(VipOfferPopup);

void VipOfferRewardItem::Show(const PassportUtil::RewardEntry& entry) {
  using enum PassportUtil::PassportRewardItemType;
  const RewardItemData reward = Rewards::ItemOf(entry);
  const auto tank = entry.item.As<TankData>();
  // Tanks and chests get their title and picture set one by one: a tank shows no amount, and three
  // chests show x3. Other rewards use the general layout.
  if (tank || entry.kind == Chests) {
    Keep(reward);
    Setup(Rewards::TitleOf(reward), tank ? "" : fmt::format("x{}", entry.amount),
          Rewards::PictureOf(reward));
  } else {
    Setup(reward);
  }
  _effect->SetActive(tank || entry.kind == Patterns || entry.kind == Decals);
  ui::ShowOrHide(*_tierText, tank ? Utils::IntToRoman(tank->Tier()) : "");
  if (tank) _tierText->SetColor(Utils::ConvertTierColor(tank->Tier()));
}

void VipOfferPopup::Wire(Wiring& w) {
  w.Click(_buyVipButton, &VipOfferPopup::ShowSubscriptions);
  w.Click(_claimButton, &VipOfferPopup::CliamReward);
}

std::vector<PassportUtil::RewardEntry> VipOfferPopup::SortedRewards(const LocalAnnex& rewards) {
  auto entries = PassportUtil::GetList(rewards, false);
  std::ranges::stable_sort(entries, {}, VipOfferSortKey);
  // The cut comes after the sort, so the rewards dropped are those with the highest keys.
  if (entries.size() > MaxCount) entries.resize(MaxCount);
  return entries;
}

// The offer must not be null, since it is read at once. The popup can be set up again for another
// offer.
void VipOfferPopup::Setup(SpecialRemoteOfferManager::OfferPtr shown) {
  offer = std::move(shown);
  _story->SetText(
      LocalizationKey(offer->GetDyData() ? "vip.offer.claim" : "vip.offer").GetLocalized());
  _claimButton->SetActive(offer->GetDyData());
  _buyVipButton->SetActive(!offer->GetDyData());
  _timeLeft->CountTo(offer->finishDate, {.ended = [this] { App::ScreenManager()->Close(this); }});

  // The list is emptied before the old cells are destroyed, so it does not hold cells that are
  // gone.
  for (const auto& cell : std::exchange(_rewardObjs, {})) cell->Object().DestroyNow();
  const auto entries = SortedRewards(Utils::ConvertLocalAnnex(offer->rewards));
  // Up to the limit all cells are big; beyond it only the first few are. If the limit were 4 and
  // the small ones started at 3, five rewards would give three big cells and two small ones.
  const size_t big =
      entries.size() > UseBigRewardItemMaxCount ? UseSmallStartCount : entries.size();
  _smallContent->SetActive(big < entries.size());
  for (size_t i = 0; i < entries.size(); ++i) {
    VipOfferRewardItem& cell = i < big ? Instantiate(_bigItem, _bigContent.Get())
                                       : Instantiate(_smallItem, _smallContent.Get());
    cell.SetActive(true);
    cell.Show(entries[i]);
    _rewardObjs.push_back(&cell);
  }
}

void VipOfferPopup::ShowSubscriptions() {
  App::ScreenManager()->Close(this);
  ui::Get<StoreWindow>()->ShowSubscriptions();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void VipOfferPopup::CliamReward() {
  if (!offer) return;
  // The answer may come after the popup is gone, so the callback holds a Ref and checks it. A
  // failed claim leaves the popup open.
  App::Get<SpecialRemoteOfferController>().ClaimOfferReward(*offer,
                                                            [popup = Ref(this)](bool claimed) {
                                                              if (claimed && popup)
                                                                App::ScreenManager()->Close(popup);
                                                            });
}
