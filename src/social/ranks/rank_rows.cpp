/*
 * Turns rank, tank and reward data into sprites, texts and colours on small widgets. The setup
 * calls can be repeated on the same widget, because they set a state both ways instead of only
 * switching it on. The list row also compares its rank with the one in the player's profile.
 */
#include "social/ranks/rank_rows.h"

#include "app/session.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"

REGISTER_COMPONENT(RankTankItem);
REGISTER_COMPONENT(RankReward);
REGISTER_COMPONENT(RankUpPrizeCell);
REGISTER_COMPONENT(RankListItem);

void RankTankItem::SetUp(const TankItem& tank) {
  constexpr int kHighestPlainTier = 7;
  const TankData& data = *tank.Data();
  _bg->SetColor(data.TierColor());
  _power->SetText(Format("{0:N0}", UIAttributes::CurrentTankPower(tank.Mass(), tank)));
  _name->SetText(tank.Title());
  _tier->SetText(_tankTierKey.GetLocalized(tank.Tier()));
  _picture->SetSprite(tank.GarageTumbnail());
  // Tiers 8 and up get this background unless the tank's data requires premium: a plain tier 7
  // tank goes without it, a plain tier 8 tank has it.
  _eightTierBg->SetActive(!data.RequiresPremium() && tank.Tier() > kHighestPlainTier);
  _notPremiumTopBg->SetColor(data.TopColor());
  _premiumImage->SetColor(data.BgColor());
}

void RankReward::Setup(Asset<Sprite> icon, std::string description) {
  ui::ShowOrHide(*_rewardIcon, std::move(icon));
  _descriptionText->SetText(std::move(description));
}

void RankUpPrizeCell::Setup(Asset<Sprite> icon, std::string description, float width,
                            float height) {
  _img->SetSizeDelta({width, height});
  _prizeIcon->SetSprite(std::move(icon));
  _prizeText->SetText(std::move(description));
}

Image& RankUpPrizeCell::PrizeIcon() const { return *_prizeIcon; }

// A row without data has no id, so callers must handle the empty optional.
std::optional<UniqueId> RankListItem::RankId() const {
  return _data ? std::optional(IdOf(_data)) : std::nullopt;
}

void RankListItem::Configure(const Def<RankData>& rank) {
  _rankImage->SetSprite(rank->Sprite());
  _rankAbbreviation->SetText(rank->AbbreviationWithoutGrade());
  _rankTitle->SetText(rank->Title());
  // This is worked out only here, so a change of the player's rank shows after the next Configure.
  _selected = IdOf(rank) == IdOf(App::UserProfile().Rank());
  _rankSelected->SetActive(_selected);
}
