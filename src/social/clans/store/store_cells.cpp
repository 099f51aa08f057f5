/*
 * Fills the rows of the clan's store and turns presses on their buttons into events. Setup keeps
 * the data given to a row and draws it; a later press raises the row's event with the cell itself,
 * so that the listener can read from it what was chosen. No cell pays for anything here. After
 * Setup two of the rows can still redraw parts of themselves: the pack row when the point mode
 * changes, the card row when the time on an owned card runs out.
 */
#include "social/clans/store/store_cells.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/facts/clan_log.h"
#include "ui/kit/labels.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/widgets/pictures/currency_thumbs.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialStoreItemCell);
REGISTER_COMPONENT(SocialStoreLimitItemCell);
REGISTER_COMPONENT(SocialStoreCardItemCell);

void SocialStoreItemCell::Wire(Wiring& w) {
  w.Click(_buyButton, &SocialStoreItemCell::BuyItem);
  w.Click(_tipsButton, &SocialStoreItemCell::ShowBuyPackRewardChestPop);
}

void SocialStoreItemCell::Setup(const Def<SocialPackItemData>& pack) {
  _pack = pack;
  // Without a pack to buy there is no item. The currency amount then counts as zero and ShowPrice
  // hides the buy button.
  _item = pack->BuyPack() ? pack->BuyPack()->CreatePackItem() : nullptr;
  _title->SetText(pack->Title());
  _banner->SetText(pack->Banner());
  _buyItemName->SetText(pack->BuyItemName());
  _sharePackTitle->SetText(pack->SharePackTitle());
  _contributionText->SetText(Format("+{0}", pack->Score()));
  _icon->SetSprite(pack->Thumbnail());
  _rewardIcon->SetSprite(pack->RewardChestIcon());
  const auto& share = pack->MemberPack();
  if (share && !share->Reward().chests.empty())
    _descriptionText->SetText(share->Reward().chests[0]->Title());
  // Only one currency fits on the row, and soft currency wins. A pack with 50 hard and 2000 soft
  // shows 2000 with the soft picture; with neither, the text is empty and the picture is off.
  const int hard = _item ? _item->HardCurrencyReward() : 0,
            soft = _item ? _item->SoftCurrencyReward() : 0;
  ui::ShowOrHide(*_amountText, hard + soft > 0 ? Format("{0:N0}", soft > 0 ? soft : hard) : "");
  _currency->SetActive(hard + soft > 0);
  _currency->SetSprite(CurrencyThumbs().GetSprite(soft > 0 ? Currency::Soft : Currency::Hard));
  ShowAssistance();
  ShowPrice();
}

// Every gift pack that a member buys fills the bar. When it is full, the clan gets a box.
void SocialStoreItemCell::ShowAssistance() {
  // The check for a positive ResetNum also protects the remainder and the division below from a
  // zero.
  const bool counts = _pack->ClanPackType() == ClanPackType::ASSISTANCE && _pack->ResetNum() > 0;
  _assistanceProgress->SetActive(counts);
  if (!counts) return;
  // The sum runs over the records of all packs in the store, not just this one. Without a loaded
  // store it stays at zero.
  int bought = 0;
  if (const auto* store = App::ClanStoreManager().ClanStore())
    for (const auto& info : store->packInfos) bought += info.buyNum;
  // The remainder starts the bar again after each full round. With a ResetNum of 10 and 23 bought,
  // the step is 3 and the bar stands at 0.3; at exactly 20 it is back at 0.
  const int step = bought % _pack->ResetNum();
  _assistanceProgress->ShowShare(static_cast<float>(step) / static_cast<float>(_pack->ResetNum()),
                                 _assistanceKey.GetLocalized(step, _pack->ResetNum()));
}

void SocialStoreItemCell::ShowPrice() {
  // Remembers the mode in which the price was drawn, which OnFrame compares with the current one.
  _showsPoints = App::PointModeActive();
  _buyButton->SetActive(static_cast<bool>(_item));
  if (_item) _buyButton->Show(App::PriceLookOf(*_item));
}

void SocialStoreItemCell::OnFrame() {
  // Frames can come before Setup, when there is no pack to price. Afterwards the price is drawn
  // again only when the mode differs, not in each frame.
  if (_pack && _showsPoints != App::PointModeActive()) ShowPrice();
}

void SocialStoreLimitItemCell::Wire(Wiring& w) {
  w.Click(_buyButton, &SocialStoreLimitItemCell::BuyItem);
}

void SocialStoreLimitItemCell::SetProcessing(bool processing) {
  _buyButton->SetInteractable(!processing);
}

void SocialStoreLimitItemCell::Setup(const Def<SocialLimitItemData>& data, const ItemInfo* info) {
  _data = data;
  // Set in both directions on each Setup: a row drawn during its own purchase starts locked, and a
  // cell that was locked for another item is freed.
  SetProcessing(ClanStoreManager::IsBuying(IdOf(data)));
  const auto& ammos = data->Reward().ammos;
  if (!ammos.empty()) {
    // Only the first kind of shells in the reward is shown, and BuyItem checks the space for that
    // same one.
    const auto& [ammo, amount] = ammos.front();
    _title->SetText(Format("{0} x{1}", ammo->Title(), amount));
    _descriptionText->SetText(ammo->Description());
    _icon->SetSprite(ammo->Thumbnail3D());
    _storageText->SetText(_storageKey.GetLocalized(
        App::UserProfile().Inventory().GetAmount(ammo->CreateItem()), ammo->Limit()));
  }
  const CurrencyValue price = data->HardCurrency();
  // A missing record means that nothing was bought yet. With a limit of 5, the fifth purchase
  // swaps the buy button for the purchased mark.
  const int bought = info ? info->buyNum : 0;
  _amountText->SetText(_boughtKey.GetLocalized(bought, data->BuyLimit()));
  _purchased->SetActive(bought >= data->BuyLimit());
  _buyButton->SetActive(bought < data->BuyLimit());
  _buyButton->Show(
      {.currency = Currency::Hard, .amount = price.Value(), .oldAmount = price.OriginalValue()});
  _discount->ShowPercent(PercentOff(price));
}

void SocialStoreLimitItemCell::BuyItem() {
  const auto& ammos = _data->Reward().ammos;
  // The space is checked before the event goes out, so a full inventory ends in an error message
  // and the listener never hears of the press. An empty reward ends the same way.
  if (ammos.empty() || !App::UserProfile().Inventory().CanAdd(ammos.front().data->CreateItem(),
                                                              ammos.front().amount))
    return App::ShowErrorMessage(_noSpaceKey.GetLocalized());
  BuyItemAction.Raise(*this);
}

void SocialStoreCardItemCell::Wire(Wiring& w) {
  w.Click(_buyButton, &SocialStoreCardItemCell::BuyItem);
}

void SocialStoreCardItemCell::SetProcessing(bool processing) {
  _buyButton->SetInteractable(!processing);
}

void SocialStoreCardItemCell::Setup(const Def<SocialCardItemData>& card) {
  _card = card;
  SetProcessing(ClanStoreManager::IsBuying(IdOf(card)));
  Refresh();
}

// A card that has expired can be bought again.
void SocialStoreCardItemCell::Refresh() {
  // The record is fetched anew on each call instead of being kept in the cell, since Refresh also
  // runs when the card's time is up.
  const auto own = App::ClanStoreManager().ItemOf(_card);
  const bool isFlag = _card->Type() == HandlerResponses::ClanItemType::Flag;
  _title->SetText(_card->Title());
  _kind->SetText(
      LocalizationKey(isFlag ? "customs.kind.clanFlag" : "customs.kind.clanCard").GetLocalized());
  _icon->SetSprite(_card->Thumbnail());
  _buyersText->SetText(_buyersKey.GetLocalized(own->BuyPeople, _card->BuyerLimit()));
  // The first value is the effect with the present number of buyers, the second belongs to the
  // full number of buyers.
  _baseText->SetText(_baseKey.GetLocalized(ClanCardEffect(*_card, own->BuyPeople),
                                           ClanCardShare(*_card, _card->BuyerLimit())));
  _addText->SetText(_addKey.GetLocalized(ClanCardStep(*_card)));

  const bool purchased = own->IsOwner();
  const CurrencyValue price = _card->HardCurrency();
  // Ownership is tested before the type, so an owned flag gets the legendary colour and not the
  // rare one.
  _face->SetColor(ui::ColorOf(purchased ? ui::Rarity::Legendary
                              : isFlag  ? ui::Rarity::Rare
                                        : ui::Rarity::Epic));
  _purchased->SetActive(purchased);
  _buyButton->SetActive(!purchased);
  _buyButton->Show(
      {.currency = Currency::Hard, .amount = price.Value(), .oldAmount = price.OriginalValue()});
  _discount->ShowPercent(purchased ? 0 : PercentOff(price));
  _timeLeft->SetActive(purchased);
  _duration->SetActive(!purchased);
  // A card that would last less than its full duration shows a running countdown. If 12 of 30 days
  // are left, it counts down those 12; if all 30 are left, it shows the plain number 30.
  const TimeSpan lasts = _card->DurationFromNow();
  if (lasts < _card->Duration()) {
    ui::StartCountdown(_duration, App::ServerTime() + lasts);
  } else {
    // The countdown from an earlier draw has to stop first, or it could write over the fixed text.
    ui::StopCountdown(_duration);
    _duration->SetText(_durationKey.GetLocalized(static_cast<int>(lasts.TotalDays())));
  }
  // When the time ends, Refresh reads the ownership again and chooses anew between the timer and
  // the buy button.
  if (purchased) _timeLeft->CountTo(own->ExpireTime(), {.ended = [this] { Refresh(); }});
}
