// The kinds of item. Only templates name them.
#include "battle/records/battle_profile.h"
#include "battle/scene/item.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

// Fixes the type at compile time, so a kind can be created without arguments and still report the
// right Type().
template <MapItemType kType>
struct ItemOf : Item {
  ItemOf() : Item(kType) {}
};

// Takes the item's type and the power-up it starts from the same parameter, so the two cannot
// differ.
template <MapItemType kType>
struct BoostItem : ItemOf<kType> {
  void ApplyEffect(TankController& tank) override { tank.ActivatePowerUp(kType); }
};

struct FixPackItem final : ItemOf<MapItemType::FixPackItem> {
  void ApplyEffect(TankController& tank) override { tank.FullRecover(); }
};

struct ScorePackItem final : ItemOf<MapItemType::ScoreItem> {
  void ApplyEffect(TankController& tank) override {
    TankNetwork::BattleProfile& collector = *tank.UserProfile();
    const Def<LeagueData>& league = collector.Profile().League();
    // A profile without a league gives 0. Otherwise one amount is used twice: a reward of 50 adds
    // 50 to the collector's own score and is passed on as 50 for his team.
    const int score = league ? league->RewardDropScore() : 0;
    collector.Stats().score += score;
    Session().UpdateServerTeamScore(GameMode::DeathMatch, collector.Team(), score);
  }
};

struct DamagePowerUpItem final : BoostItem<MapItemType::DamagePowerUpItem> {};
struct FireRatePowerUpItem final : BoostItem<MapItemType::FireRatePowerUpItem> {};
// A kind that derives from ItemOf alone inherits the empty ApplyEffect of Item. To act on the
// tank, it would have to override that method as FixPackItem does.
struct SoftCurrencyItem final : ItemOf<MapItemType::SoftCurrencyItem> {};
struct HardCurrencyItem final : ItemOf<MapItemType::HardCurrencyItem> {};
struct GasPackItem final : ItemOf<MapItemType::GasItem> {};
struct NormalIntegralItem final : ItemOf<MapItemType::NormalIntegral> {};
struct SpecialIntegralItem final : ItemOf<MapItemType::SpecialIntegral> {};

REGISTER_COMPONENT(FixPackItem);
REGISTER_COMPONENT(ScorePackItem);
REGISTER_COMPONENT(DamagePowerUpItem);
REGISTER_COMPONENT(FireRatePowerUpItem);
REGISTER_COMPONENT(SoftCurrencyItem);
REGISTER_COMPONENT(HardCurrencyItem);
REGISTER_COMPONENT(GasPackItem);
REGISTER_COMPONENT(NormalIntegralItem);
REGISTER_COMPONENT(SpecialIntegralItem);
