#pragma once

#include "app/managers.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"
#include "platform/localization/localization_key.h"

class SocialLimitItemData;
struct PlayerClan;

// The clan's store: what it sells, what has been bought there, the boxes that members share, and
// the cards that tanks wear. It books every purchase and claim, whether or not a window is open.
// What it loads is kept in the player's clan (`PlayerClan`) and in the rules of all clans
// (`ClanData`).
class ClanStoreManager final : public Component {
 public:
  using ClanItemType = HandlerResponses::ClanItemType;
  using ClanUserCard = HandlerResponses::Clans::ClanUserCard;
  using ClanPackBox = HandlerResponses::Clans::ClanPackBox;
  using ClanStoreState = HandlerResponses::Clans::ClanStore;
  using CardItemPtr = std::shared_ptr<SocialCardItem>;

  // The kind under which the inventory keeps its marks of new cards.
  static constexpr std::string_view Notificationkey = "ClanCard";

  Event<> PackBoxsRefreshed, StoreRefreshed, UserCardsRefreshed;
  // A purchase has ended, and whether it succeeded. Of a limited item also the number bought.
  Event<const Def<SocialCardItemData>&, bool> BuyUserCardFinished;
  Event<const Def<SocialLimitItemData>&, bool, int> BuyUserItemFinished;
  // With the kind of the box, the rewards or null, whether they have been paid, and 0 for paid, 1
  // for expired or 2 for none left.
  Event<UniqueId, const std::vector<HandlerResponses::ChestRewards>*, bool, int>
      ClaimPackBoxFinished;

  // Each loads its part anew. A load without an answer changes nothing. While one is under way,
  // another call does nothing; the routines can be awaited.
  void GetClanStoreAllConfig();
  void RefreshStore();
  void RefreshPackBoxs();
  void RefreshUserCards();
  void GetAllClanCard();
  Routine GetClanStoreConfig();
  Routine RefreshStoreTask();
  Routine RefreshPackBoxsTask();
  Routine RefreshUserCardsTask();

  // These ignore a purchase or claim of something that is under way.
  void BuyUserCard(const Def<SocialCardItemData>& card);
  // Buys so many units of an item of which each member may buy a few.
  void BuyUserItem(const Def<SocialLimitItemData>& item, int units);
  void ClaimPackBox(const ClanPackBox& box);
  static bool IsBuying(UniqueId cardOrItem);
  // Claims the chest of a discount's tier. The tiers are counted from the lowest score.
  void ClaimDiscountChest(int tier, Ref<Control> button);

  // The cards that have not expired: the player's, and those of all members.
  std::vector<ClanUserCard> ClanUserCards() const;
  std::vector<ClanUserCard> ClanAllCards() const;
  // Null until it has been loaded.
  const ClanStoreState* ClanStore() const;
  // What the store sells with these shells; null for none.
  static Def<SocialLimitItemData> ItemWith(UniqueId ammoId);
  bool EnableClanCard() const;
  // Whether the player has done enough for the clan to claim the chests of the discounts.
  bool HasContributed() const;

  // Whether the player owns this card, and which slots wear it. `cardId` is the id of the card's
  // definition.
  bool IsOwnerClanCard(UniqueId cardId) const;
  bool IsEquipClanCard(UniqueId cardId, int slot) const;
  bool IsEquipClanCardOther(UniqueId cardId, int slot) const;
  bool IsOwnerAndNoEquip(UniqueId cardId) const;
  bool IsUseClanCard(UniqueId cardId) const;
  // Whether the player has a card that no tank wears; of this kind, if one is given.
  bool AnyOwnerAndNoEquip(std::optional<ClanItemType> kind = {}) const;
  // A card of the store with the player's own record of it and its buyers, as far as they are
  // known.
  CardItemPtr ItemOf(const Def<SocialCardItemData>& card) const;

  // The cards that the tank in this troop slot wears; null for none.
  std::vector<CardItemPtr> GetCurrentEquipClanCards(int slot) const;
  CardItemPtr EquipClanCardFlag(int slot) const;
  CardItemPtr EquipClanCardDecorate(int slot) const;
  // Puts the card on the slot's tank; a negative slot takes it off.
  void ApplyClanCard(const CardItemPtr& card, int slot);
  static HandlerResponses::ClanUserCardSetInfo GetClanUserCardSetInfo(
      const SocialCardItemData& card, int slot);
  void SetClanUserCard(const std::vector<HandlerResponses::ClanUserCardSetInfo>& infos);
  // Gives the tanks of the troop the effects of their cards.
  void InitClanCardAttribute();
  // Shows the tank in the hall with the card that it wears.
  void RefreshCurrentSlotClanCard(ClanItemType kind);
  // Offers to put on a card that has just been bought.
  void BuyCustomsPopJump(const Def<SocialCardItemData>& card);

 private:
  void OnCreated() override;

  void OnRefused();
  void PutCardsOnTanks();
  PlayerClan* OwnClan() const;
  std::optional<ClanUserCard> CardWith(UniqueId cardId) const;
  CardItemPtr EquippedOf(ClanItemType kind, int slot) const;
  void KeepBoughtCard(const Def<SocialCardItemData>& card, const ClanUserCard& bought);
  void KeepBoughtItem(const Def<SocialLimitItemData>& item, int units);
  void ShowBoughtCard(const Def<SocialCardItemData>& card);

  RoutineHandle _loadingConfig, _refreshStoreTask, _refreshPackBoxsTask, _refreshUserCardsTask;
  LocalizationKey _titleKey = "clanStore.wear", _contentKey = "clanStore.wearQuestion",
                  _confirmKey = "clanStore.wearNow", _flagKey = "customs.kind.clanFlag",
                  _ornamentKey = "customs.kind.clanCard";
};

namespace App {

inline ::ClanStoreManager& ClanStoreManager() { return Get<::ClanStoreManager>(); }
void RefreshClanData();

}  // namespace App
