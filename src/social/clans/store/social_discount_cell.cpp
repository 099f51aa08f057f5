/*
 * Draws one tier of the store's discounts and lets the player claim its chest. Setup keeps the
 * tier and its index, compares the tier's score with the clan's, and leaves the chest's state to
 * ShowState. A click on the chest goes through ClaimChestReward, which either explains what is
 * lacking or passes the index on to ClanStoreManager. The cell does not listen for changes, so it
 * must be set up again after each load of the store.
 */
#include "social/clans/store/social_discount_cell.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/clans/clan_store.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialDiscountCell);

void SocialDiscountCell::Wire(Wiring& w) {
  w.Click(_chestButton, &SocialDiscountCell::ClaimChestReward);
}

void SocialDiscountCell::Setup(const ClanDiscount& tier, float currentDiscount, int index) {
  _tier = tier;
  _index = index;
  const auto* store = App::ClanStoreManager().ClanStore();
  // Without a loaded store the score counts as 0, so no tier with a positive score is reached.
  _reached = (store ? store->score : 0) >= tier.score;
  _scoreText->SetText(Format("{0:N0}", tier.score));
  // In whole percent: the share is a rounded binary number.
  _discountText->SetText(Format("-{0}%", RoundToInt((1 - static_cast<double>(tier.value)) * 100)));
  // Marks the tier whose share is paid now. Both are floats, hence the approximate comparison. A
  // tier with a chest is never marked.
  _selected->SetActive(Approximately(currentDiscount, tier.value) && tier.rewards.chests.empty());
  Show();
  ShowState();
}

void SocialDiscountCell::ShowState() {
  const bool hasChest = !_tier.rewards.chests.empty();
  _chestPanel->SetActive(hasChest);
  _discountPanel->SetActive(!hasChest);
  if (!hasChest) return;
  if (const auto chest = App::Chests().Get(_tier.rewards.chests.front()))
    _chestIcon->SetSprite(chest->Thumbnail());

  bool claimed = false;
  if (const auto* store = App::ClanStoreManager().ClanStore()) {
    // The server keeps the claimed chests as tier indices, so _index must be the position in the
    // ascending order of the tiers.
    for (const auto& member : store->playerInfos)
      if (member.publicId == App::UserProfile().PublicId())
        claimed = std::ranges::count(member.chestIndexs, _index) > 0;
  }
  _alert->SetActive(_reached && !claimed);
  _claimed->SetActive(_reached && claimed);
  _chestButton->SetInteractable(_reached && !claimed);
}

bool SocialDiscountCell::HasEnergySelfScroe() const {
  return App::ClanStoreManager().HasContributed();
}

void SocialDiscountCell::ClaimChestReward() {
  if (!_reached) return;
  if (!HasEnergySelfScroe())
    return App::GameEventsController().PlainTextPrompt(
        _notEnoughKey.GetLocalized(App::Clan().Store().contributionLimit));
  App::ClanStoreManager().ClaimDiscountChest(_index, _chestButton);
}
