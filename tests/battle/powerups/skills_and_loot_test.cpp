/*
 * Runs skills, boosts, boosters and cards on two tanks of a test range, with small JSON
 * definitions in place of shipped content. The skills are a test component that halves hits and
 * records what reaches it, so their effect can be read from the damage that is left. The other
 * tests watch attributes, score and cooling times while the range is stepped. A step is a
 * thirtieth of a second here, which the step counts rely on.
 */
#include "battle/powerups/power_up_controller_base.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/scene/item.h"
#include "data/gear/card_kinds.h"
#include "data/gear/skill_data.h"
#include "engine/netplay/network_manager.h"
#include "engine/world/component_class.h"
#include "support/battle/tank_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Halves every hit, and notes what it is told.
class HalvingSkill : public SkillControllerBase {
 public:
  void TargetInvokeEvents(TankController& target, bool) override {
    targets.push_back(target.UserId());
  }
  int Number() const { return _number; }

  int activations = 0;
  std::vector<int> targets;

 private:
  void OnReady() override {
    // Each listening skill halves the hit once more, so the remaining damage tells how many are at
    // work: 100 becomes 50 with one and 25 with two.
    Listen(Tank()->EventHitInterceptor, [](Hit& hit) { hit.Damage /= 2; });
    ListenActivation();
    _activationEvent.Bind(this, [this] { ++activations; });
  }
};
REGISTER_COMPONENT(HalvingSkill);

namespace {

struct TankExtras : TankTest {
  // Drone shares Tech's template but is marked as a drone skill. AddSkills passes all three, yet
  // the tests expect two to be held.
  TankExtras()
      : TankTest({{"SkillData", R"([{"name": "Tech", "_templates": ["tech"]},
                      {"name": "Gun", "_templates": ["gun"]},
                      {"name": "Drone", "_templates": ["tech"], "_isDroneSkill": true}])"},
                  {"PowerUpData", R"([{"name": "Rage", "_itemType": "DamagePowerUpItem",
                      "_activeTime": 2, "_attributesChange": {"_baseDamage": {"_scale": 2}}}])"},
                  {"PowerUpCardData", R"([{"name": "Strike", "type": "AttackCardData", "_time": 10},
                      {"name": "Mine", "type": "AttackCardData"},
                      {"name": "Shield", "type": "DefenseCardData", "_coolingTime": 11,
                       "_shield": {"_percent": 0.4, "_penetrable": true}},
                      {"name": "Dome", "type": "ArmorCardData", "_shield": {"_percent": 0.4}}])"}}) {
    Service<Resources>().AddFile("tech.json", R"({"components": [{"type": "HalvingSkill"}]})");
    Service<Resources>().AddFile("gun.json", R"({"components": [
        {"type": "HalvingSkill", "_classify": "SubWeapon", "_wokingInCloak": true}]})");
  }

  void AddSkills(TankController& to) {
    to.AddSkill(
        std::vector{Get<SkillData>("Tech"), Get<SkillData>("Gun"), Get<SkillData>("Drone")});
  }
  static HalvingSkill& Skill(const TankController& of, std::string_view name = "Tech") {
    // The cast to a reference throws if the controller is of another class, so a wrong template
    // cannot pass unnoticed.
    return dynamic_cast<HalvingSkill&>(*of.GetSkill(TestId(name)));
  }

  TankController& tank = range.AddTank();
  TankController& other = range.AddTank({30, 0, 0});
};

TEST_F(TankExtras, ASkillIsHeldOnceEvenWhenCloakedAndRenewedAfterATankChange) {
  AddSkills(tank);
  tank.InCloak = true;
  tank.ApplyCloak(false);
  EXPECT_FALSE(Skill(tank).ActiveSelf());
  EXPECT_TRUE(Skill(tank, "Gun").ActiveSelf());
  AddSkills(tank);
  // A second set of listeners from the repeated AddSkills would bring 100 down to about 6 instead
  // of 25.
  EXPECT_EQ(tank.InflictDamage(100, other).Damage, 25);
  tank.InCloak = false;
  tank.RemoveCloak();
  EXPECT_TRUE(Skill(tank).ActiveSelf());

  tank.ClearSkill(SkillClassify::Tech);
  EXPECT_THAT(tank.CurrentSkills(), SizeIs(1));
  // Gun is still in the list, but the full 100 gets through: it does not halve again until
  // AddSkills has renewed it.
  EXPECT_EQ(tank.InflictDamage(100, other).Damage, 100);
  AddSkills(tank);
  EXPECT_THAT(tank.CurrentSkills(), SizeIs(2));
  EXPECT_EQ(tank.InflictDamage(100, other).Damage, 25);
}

TEST_F(TankExtras, AnActivationReachesOnlyThatSkillOfThatTank) {
  AddSkills(tank);
  AddSkills(other);
  range.SkillActivationEvent.Raise(tank.UserId(), 0, TestId("Tech"), 7, true);
  EXPECT_EQ(Skill(tank).Number(), 7);
  Skill(tank).NotifyActivation(true, &other);
  // The raised event makes the first activation and the direct call the second; the target is
  // noted for the direct call.
  EXPECT_EQ(Skill(tank).activations, 2);
  EXPECT_THAT(Skill(tank).targets, ElementsAre(other.UserId()));
  EXPECT_EQ(Skill(tank, "Gun").activations + Skill(other).activations, 0);
}

TEST_F(TankExtras, ABoostIsPickedUpOnceAndRunsOutUnlessPaused) {
  SceneObject& crate = range.AddWall({15, 1, 0}, {40, 1, 1}, Layers::Trigger);
  crate.GetComponent<Collider>()->isTrigger = true;
  const engine::Ref<Item> item = &crate.AddComponent<Item>(MapItemType::DamagePowerUpItem);
  // Two plain tanks add up to 200. One doubled tank makes 300, and 400 would mean that both had
  // taken the crate.
  const auto damage = [&] {
    return tank.CurrentAttributes().BaseDamage() + other.CurrentAttributes().BaseDamage();
  };
  Steps();
  EXPECT_FALSE(item);
  EXPECT_EQ(tank.UserProfile()->Stats().TotalPacks(), 1);
  tank.PauseRelatedPowerUps();
  // At 30 steps a second this is longer than the boost's 2 seconds, so it would have run out
  // without the pause. Once resumed it still has about 60 steps left.
  Steps(100);
  EXPECT_EQ(damage(), 300);
  tank.ResumeRelatedPowerUps();
  EXPECT_NEAR(StepsUntil([&] { return damage() == 200; }), 60, 1);
}

TEST_F(TankExtras, TheBoosterPaysAtItsInterval) {
  tank.InitPossessIntegralBooster(true, 1, 5);
  Steps(100);
  // 100 steps are 3.3 seconds, which hold three full intervals of 1 second at 5 points each.
  EXPECT_EQ(tank.Integral(), 15);
}

TEST_F(TankExtras, AShieldsHitsAndItsEndShortenTheCoolDown) {
  auto& network = Add<NetworkManager>();
  network.StartServer();
  network.Spawn(tank);
  const Def<PowerUpCardData> card = Get<PowerUpCardData>("Shield");
  tank.UserProfile()->Profile().SetBattleDeck({nullptr, card});
  auto& shield = Add<PowerUpControllerBase>();
  shield.Setup({.CardData = card});
  tank.RegisterCardControllerEvents(shield);

  // A hit takes 8 off the cooling time of 20 but never goes below the given least: 12 is raised to
  // 15 in the first case and stays 12 in the second.
  for (const auto& [least, left] : {std::pair{15.f, 15.f}, {10.f, 12.f}}) {
    tank.SetCardCoolingTime(20, 1);
    shield.EventPenalty.Raise(8, least, card->UniqueId());
    EXPECT_EQ(tank.CardCoolingTime().at(1), left);
  }
  shield.Object().DestroyNow();
  Steps(30);
  // The end of the shield brings the remaining 12 down to the card's own cooling time of 11, and
  // the 30 steps take off one second more.
  EXPECT_NEAR(tank.CardCoolingTime().at(1), 10, 0.001f);
}

TEST_F(TankExtras, CardsKnowTheirTimesAndShields) {
  EXPECT_FLOAT_EQ(Get<PowerUpCardData>("Strike")->GetTime({1.2f, 0}), 15);
  EXPECT_EQ(Get<PowerUpCardData>("Mine")->GetTime({1, 2}), 0);
  const PowerUp shield{.CardData = Get<PowerUpCardData>("Shield")};
  // Without a "_time" the base is 0, so the bias of 2 is all that is left here, whereas the attack
  // card above stays at 0.
  EXPECT_EQ(shield.CardData->GetTime({1, 2}), 2);
  EXPECT_EQ(shield.As<DefenseCardData>()->Shield().Armor(), 0.4f);
  // Dome has the same percentage but is not marked penetrable.
  EXPECT_EQ(Get<ArmorCardData>("Dome")->Shield().Armor(), FLT_MAX);
  EXPECT_THROW(shield.As<AttackCardData>(), InvalidOperationError);
  // A power-up without a card gives null, while a card of the wrong type throws.
  EXPECT_FALSE(PowerUp().As<AttackCardData>());
}

}  // namespace
