// What the player buys and claims in the clan's store.
#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/overlays.h"
#include "app/requests/clan_store.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "core/analytics/events/clans.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/rewards/annexes.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/clans/clan_gifts.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/screens/keys.h"

namespace {

// Buys cards and limited items and claims gift boxes and discount chests, each as a request handed
// to `App::Claim` under an id of its own. Its `pay` callback books the result locally: gems,
// rewards and the records held in the player's clan. `reveal` and `failed` raise the events that
// the screens listen to. The clan may disappear and its store may not be loaded while a request
// runs, so the callbacks look both up again instead of capturing them.
std::string PurchaseId(UniqueId item) { return fmt::format("clan store {}", item); }

// `price` comes from the answer, because the discount may have increased while the request was
// running.
void PayGems(int price) {
  // A price of zero or less leaves the balance alone, so this can never add gems.
  if (price > 0) App::UserProfile().SetHardCurrency(App::UserProfile().HardCurrency() - price);
}

}  // namespace

// Cards and items share one form of id, so the same call serves both. Claims of gift boxes and
// chests use other ids and are not seen here.
bool ClanStoreManager::IsBuying(UniqueId cardOrItem) {
  return App::IsClaiming(PurchaseId(cardOrItem));
}

// Without a clan or a card the listeners get a failure at once: no request is sent and no error is
// shown. Otherwise `KeepBoughtCard` books the answer, and the popup offers to wear the card.
void ClanStoreManager::BuyUserCard(const Def<SocialCardItemData>& card) {
  using Answer = std::shared_ptr<ClanUserCard>;
  if (!OwnClan() || !card) return BuyUserCardFinished.Raise(card, false);
  App::Claim<Answer>(this,
                     {.id = PurchaseId(IdOf(card)),
                      .request = [card] { return App::BuyClanCard(IdOf(card)); },
                      .pay = [this, card](const Answer& bought) { KeepBoughtCard(card, *bought); },
                      .reveal =
                          [this, card](const Answer&) {
                            BuyUserCardFinished.Raise(card, true);
                            ShowBoughtCard(card);
                          },
                      .failed =
                          [this, card] {
                            BuyUserCardFinished.Raise(card, false);
                            OnRefused();
                          }});
}

// Gems are paid before the clan is looked up, so a player who lost his clan while the request ran
// has still paid for the card.
void ClanStoreManager::KeepBoughtCard(const Def<SocialCardItemData>& card,
                                      const ClanUserCard& bought) {
  const int price = card->HardCurrency().Value();
  Analytics::ClanStoreBuy(price, "Hard", IdOf(card));
  PayGems(price);
  PlayerClan* clan = OwnClan();
  if (!clan) return;
  // `userCards` decides what the player owns and wears, and `clanAllCards` is the list for the
  // whole clan. Both need the new record.
  clan->userCards.push_back(bought);
  clan->clanAllCards.push_back(bought);
  if (!clan->store) return;
  auto& infos = clan->store->cardInfos;
  auto info = std::ranges::find(infos, IdOf(card), &HandlerResponses::Clans::StoreCardInfo::id);
  // A first buyer finds no record, so one is made. `GetCurrentEquipClanCards` skips a card without
  // such a record, and the card could not be shown on a tank.
  if (info == infos.end()) info = infos.insert(infos.end(), {.id = IdOf(card)});
  const UniqueId own = App::UserProfile().Id();
  // A card bought again after it expired must not list the player twice among its buyers.
  if (std::ranges::count(info->uids, own) == 0) info->uids.push_back(own);
}

// The purchase is already booked by `KeepBoughtCard`, so without a screen manager only the popup
// is lost. Closing the popup leads on to `BuyCustomsPopJump`.
void ClanStoreManager::ShowBoughtCard(const Def<SocialCardItemData>& card) {
  if (!App::ScreenManager()) return;
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Clear();
  popup->ObtainData.Add(ObtainSocialCardData(card, 1));
  popup->SetupCloseCallback([this, card] { BuyCustomsPopJump(card); });
  popup->FinishAdd();
}

// Fewer than one unit counts as a failure, like a missing clan or item. The listeners get `units`
// back in each case.
void ClanStoreManager::BuyUserItem(const Def<SocialLimitItemData>& item, int units) {
  if (!OwnClan() || !item || units < 1) return BuyUserItemFinished.Raise(item, false, units);
  App::Claim<bool>(
      this, {.id = PurchaseId(IdOf(item)),
             .request = [item, units] { return App::BuyClanItem(IdOf(item), units); },
             .pay = [this, item, units](bool) { KeepBoughtItem(item, units); },
             .reveal = [this, item, units](bool) { BuyUserItemFinished.Raise(item, true, units); },
             .failed =
                 [this, item, units] {
                   BuyUserItemFinished.Raise(item, false, units);
                   OnRefused();
                 }});
}

// The store may have got new goods since it was loaded.
void ClanStoreManager::OnRefused() {
  // The message alone would leave the outdated goods on the screen, so the store is fetched again
  // as well.
  App::ShowErrorMessage(LocalizationKey("purchase.notAvailable").GetLocalized());
  RefreshStore();
}

void ClanStoreManager::KeepBoughtItem(const Def<SocialLimitItemData>& item, int units) {
  const int price = item->HardCurrency().Value() * units;
  Analytics::ClanStoreBuy(price, "Hard", IdOf(item));
  PayGems(price);
  // Counts the purchase at once, because the popup then shows how many items are left.
  if (PlayerClan* clan = OwnClan(); clan && clan->store) {
    const UniqueId own = App::UserProfile().Id();
    auto& infos = clan->store->itemInfos;
    // Purchases are counted per item and player, so both must match. Otherwise the units would be
    // added to another member's count.
    auto info = std::ranges::find_if(
        infos, [&](const auto& one) { return one.itemId == IdOf(item) && one.uid == own; });
    if (info == infos.end()) info = infos.insert(infos.end(), {own, IdOf(item)});
    info->buyNum += units;
  }
  LocalAnnex bought;
  // Merges the reward once per unit, so that 3 units are granted as one annex with three times the
  // reward and not as three separate grants.
  for (int unit = 0; unit < units; ++unit) Utils::EmailAnnexMerge(bought, item->Reward());
  App::ClaimEmailAnnexRewards(bought);
}

// The answer carries a state, and only `kPaid` grants anything. With another state the request has
// succeeded but the box has not been claimed, so the listeners get false together with that state.
void ClanStoreManager::ClaimPackBox(const ClanPackBox& box) {
  using Answer = std::shared_ptr<HandlerResponses::Clans::PackBoxRewards>;
  constexpr int kPaid = 0;
  const UniqueId kind = box.packBoxId;
  // The state says nothing here, since it is `kPaid` for a failure too. Listeners must go by the
  // false flag, and the rewards are null.
  if (!OwnClan()) return ClaimPackBoxFinished.Raise(kind, nullptr, false, kPaid);
  // Copies the ids, because `box` is only a reference and may be gone when the answer arrives.
  const auto pay = [this, id = box.id, kind](const Answer& answer) {
    if (answer->state != kPaid) return;
    if (PlayerClan* clan = OwnClan()) {
      // The list may have been reloaded in the meantime, so the box is searched by its id. If it
      // is no longer there, the rewards are still granted.
      const auto known = std::ranges::find(clan->packBoxs, id, &ClanPackBox::id);
      if (known != clan->packBoxs.end()) known->claimUids.push_back(App::UserProfile().Id());
    }
    // The fixed reward comes from the catalogue and the chests from the answer. They are applied
    // together, so a kind missing from the catalogue yields neither.
    if (const auto data = App::SocialMemberItemDatas().Get(kind))
      App::UserProfile().ApplyEmailAnnex(data->Reward(), answer->chestRewards, false, false, {});
  };
  App::Claim<Answer>(
      this, {.id = fmt::format("clan box {}", box.id),
             .request = [id = box.id] { return App::ClaimClanPackBox(id); },
             .pay = pay,
             .reveal =
                 [this, kind](const Answer& answer) {
                   // The rewards point into the answer. A listener that needs them later has to
                   // copy them.
                   ClaimPackBoxFinished.Raise(kind, &answer->chestRewards, answer->state == kPaid,
                                              answer->state);
                   if (answer->state != kPaid) RefreshPackBoxs();
                 },
             .failed = [this, kind] { ClaimPackBoxFinished.Raise(kind, nullptr, false, kPaid); }});
}

// Reaching the limit exactly is enough. Without a clan or a known contribution the result is
// false.
bool ClanStoreManager::HasContributed() const {
  const PlayerClan* clan = OwnClan();
  return clan && clan->userContribution &&
         clan->userContribution->contribution >= App::Clan().Store().contributionLimit;
}

// The clan is loaded anew afterwards, and then shows the chest as claimed.
void ClanStoreManager::ClaimDiscountChest(int tier, Ref<Control> button) {
  using Answer = std::shared_ptr<HandlerResponses::ClanShareRewardResult>;
  // The tier is recorded before `StoreRefreshed` is raised, so that listeners already find the
  // chest claimed while the clan is still being loaded.
  const auto pay = [this, tier](const Answer& answer) {
    if (PlayerClan* clan = OwnClan(); clan && clan->store) {
      auto& infos = clan->store->playerInfos;
      // Scores are kept by public id, unlike the buyers of cards and items, which are kept by
      // `Id()`.
      const UniqueId own = App::UserProfile().PublicId();
      auto info =
          std::ranges::find(infos, own, &HandlerResponses::Clans::StoreMemberScore::publicId);
      if (info == infos.end()) info = infos.insert(infos.end(), {.publicId = own});
      info->chestIndexs.push_back(tier);
    }
    App::ClaimEmailAnnexRewards(LocalAnnex(), answer->chestRewards);
    StoreRefreshed.Raise();
    App::UpdatePlayerClan();
  };
  App::Claim<Answer>(this, {.id = fmt::format("clan discount {}", tier),
                            .button = button,
                            .request = [tier] { return App::GetClanDiscountChestData(tier); },
                            .pay = pay});
}
