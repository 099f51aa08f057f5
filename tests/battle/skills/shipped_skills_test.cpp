// Every shipped skill goes through one ordeal, which holds something for each kind. What is noted
// of the tanks must differ from an ordeal without the skill, and be the same again once it is gone.
#include "battle/ammo/special_ammo_controller.h"
#include "battle/battle_random.h"
#include "battle/drones/drone_controller.h"
#include "battle/drones/drone_visual.h"
#include "battle/modes/game_status.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/skills/blindness_debuff_controller.h"
#include "battle/skills/skill_effect_controller.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/commander_modifier.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "profile/profile.h"
#include "support/battle/room_test.h"

using testing::_;
using testing::IsEmpty;

namespace {

// One world's view of the duel. The first side decides.
struct Side {
  World& world;
  TankController &hero, &foe;
};
using Notes = std::vector<double>;

// The Meet functions fill the sides and TryAll runs the skills through the ordeal. In a room the
// sides are the server and two clients, each with its own copies of the same tanks; offline there
// is a single side. Actions that decide something go to sides[0], and looks are sought on the
// sides that are no server.
struct ShippedSkills : RoomTest {
  TankController& AddTank(bool offline) {
    const auto profile = session.GenerateBotUserProfile(
        "Guest", "", GameTeam::None, {Get<TankData>("Thistle")->CreateItem()}, nullptr);
    TankController& tank = offline ? TankController::Create(*profile->EquippedTank()->Data(), {})
                                   : *session.InstantiateTank(profile, false);
    // An offline tank is put together by hand: it needs its profile and tank before its ammo
    // skills are set up, and Reset comes last.
    if (offline) {
      tank.SetUserProfile(profile);
      tank.SetTank(profile->EquippedTank());
      tank.InitAmmoSkills();
      tank.Reset();
    }
    session.Register({profile, {}, {}, &tank, false});
    session.Spawn(tank);
    return tank;
  }

  void MeetOffline() {
    session.SetOfflineMode(true);
    // Braces evaluate from left to right, so the hero is registered before the foe.
    sides.push_back({world, AddTank(true), AddTank(true)});
    bystander = &AddTank(true);
    Steps(2);
    sides[0].hero.SetOfflineLocalPlayer(true);
    TakePlaces();
  }
  void MeetInRoom() {
    OpenRoom();
    RoomClient &anna = Join(), &bert = Join();
    TankController &hero = ServerTank(anna), &foe = ServerTank(bert);
    bystander = &AddTank(false);
    SkipWaitingPhase();
    // The match status stands still, so that the match does not run out during the long trial.
    session.Status()->SetEnabled(false);
    sides.push_back({world, hero, foe});
    for (RoomClient* client : {&anna, &bert})
      sides.push_back({client->world, client->CopyOf(hero), client->CopyOf(foe)});
    TakePlaces();
  }
  // Nobody is really killed, and the hero's drone finds no target by itself.
  void TakePlaces() {
    const auto& [_, hero, foe] = sides[0];
    hero.Object().SetPosition({0, 0, -10});
    foe.Object().SetPosition({0, 0, 0});
    // Close beside the foe, so that an effect reaching past its target shows in the bystander's
    // energy.
    bystander->Object().SetPosition({4, 0, 0});
    for (TankController* tank : {&hero, &foe}) tank->EventHitReceived.Clear();
    hero.SetWeaponAttributes({._damage = 10});
    foe.ArmorModifier.Put(-1, 0.25f);
    foe.IsAntiRadar = bystander->IsAntiRadar = true;
    CallDrone();
    StepFor(5);
  }
  void CallDrone() {
    // The wait below reads sides[1] and sides[2], which exist only in a room. Offline there is no
    // drone, and TryAll leaves drone skills out.
    if (!sides[0].hero.IsServer()) return;
    auto* drone = DroneController::InitDronePowerUp(Get<DronePowerUpData>("Gnat"), sides[0].hero);
    // The ordeal's respawns are only announced, and bring no new one.
    sides[0].hero.EventRespawn.RemoveAll(drone);
    ASSERT_TRUE(StepUntil([&] { return sides[1].hero.DroneVisual && sides[2].hero.DroneVisual; }));
  }
  static void Give(TankController& tank, const Def<SkillData>& skill) {
    // A drone skill needs a drone already in place, since it goes to the drone's controller and
    // not to the tank.
    skill->IsDroneSkill() ? tank.DroneController->AddSkill(skill) : tank.AddSkill(skill);
  }
  // The drone leaves, and no look stays on the wreck.
  void DieAndReturn() {
    sides[0].hero.SetEnergy(0);
    StepFor(0.5f);
    Everywhere([](Side& side) {
      EXPECT_FALSE(side.hero.DroneController);
      for (auto* look : side.hero.Object().GetComponentsInChildren<SkillEffectController>())
        EXPECT_FALSE(look->IsShown());
    });
    Refill();
    // The ordeals to come note the drone's damage multiplier, so without a new drone they would
    // differ from the plain one.
    CallDrone();
  }

  void Everywhere(const std::function<void(Side&)>& action) {
    for (Side& side : sides) {
      // Whatever the action creates or looks up belongs to the world of its side.
      const World::Scope scope(side.world);
      action(side);
    }
  }
  void OnClients(const std::function<void(Side&)>& action) {
    Everywhere([&](Side& side) {
      if (side.hero.IsClient()) action(side);
    });
  }
  void Steps(int count = 1) override {
    for (; count > 0; --count) {
      RoomTest::Steps();
      // Looks are sought after each step and not at the end, because a short one may be over by
      // then.
      if (watching) Everywhere([&](Side& side) { Watch(side); });
    }
  }
  void Watch(const Side& side) {
    if (side.hero.IsServer()) return;
    // One sighting in any client world is enough, as seen is only added to until TryAll clears it.
    // Besides running skill effects, the drone's own effect and objects named "Effect" count as
    // looks.
    seen |= side.hero.DroneVisual && side.hero.DroneVisual->HasEffect("PoisedSkill_Effect");
    seen |= std::ranges::any_of(side.world.FindAll<SkillEffectController>(),
                                &SkillEffectController::Running) ||
            std::ranges::any_of(side.world.FindAll<Component>(),
                                [](Component* each) { return each->Object().name == "Effect"; });
  }

  void Refill() {
    for (TankController* tank : {&sides[0].hero, &sides[0].foe, bystander.Get()})
      tank->FullRecover();
  }
  void NoteState(Notes& notes) {
    const auto& [_, hero, foe] = sides[0];
    const TankAttributes& now = hero.CurrentAttributes();
    // The sides are folded into one value, since the blindness may show in just one of the worlds.
    bool blind = false;
    for (const Side& side : sides) {
      const auto* smoke = side.foe.Object().GetComponentInChildren<BlindnessDebuffController>();
      blind |= side.hero.IsInBlinding || (smoke && smoke->IsRunning());
    }
    // These are 14 numbers whatever the skill, with 0 where there is no drone, so notes of two
    // ordeals match place by place. The factor 1. turns whole numbers and flags into the doubles
    // that the list needs.
    notes.insert(notes.end(),
                 {1. * hero.Energy(), 1. * foe.Energy(), 1. * bystander->Energy(), now.Force(),
                  foe.CurrentAttributes().Force(), now.RoundsPerMinute(), 1. * now.BaseDamage(),
                  1. * hero.MaxShells(), 1. * blind, hero.PowerUpTimeModifier.Current().Scale(),
                  1. * hero.IsEnableUseCard(), 1. * foe.IsEnableUseCard(),
                  hero.DroneController ? hero.DroneController->DamageMultiplier() : 0,
                  1. * world.FindAll<PowerUpControllerBase>().size()});
  }

  // One round of blows both ways, by gun, second weapon, drone and flame, so that skills of attack
  // and of defence both get their occasion. Only the 20 damage carries the shell under trial; the
  // other shots are standard ones.
  void Exchange(const Def<AmmoData>& shell, Notes& notes) {
    const auto& [_, hero, foe] = sides[0];
    const Def<AmmoData> standard = catalogue.StandardAmmo();
    const auto front = TankArea::Front;
    // A quarter below full leaves room for a repair to show.
    hero.SetEnergy(hero.MaxEnergy() * 3 / 4);
    foe.ServerRegisterUserSubWeaponShot(hero, standard, {}, kUp, front);
    foe.InflictDamage(20, hero, ShotDamageSource(shell));
    hero.ServerRegisterUserShot(foe, standard, {}, kUp, front);
    hero.InflictDamage(10, foe, {}, /*isDrone=*/true);
    hero.InflictDamage(10, foe, FlameDamageSource(FlameDamageSource::DamageType::Flame));
    // This hit is only passed to those who may alter it and hurts nobody. It stays at 10 unless a
    // skill changes it.
    DroneHit shot{10, hero, foe};
    if (hero.DroneController) hero.DroneController->EventPostCalculateDamageInterceptor.Raise(shot);
    notes.push_back(shot.Damage);
    notes.push_back(shot.AreaHit.Hits.size());
    Everywhere([](Side& side) { side.hero.DroneHitCheck(); });
    // The server's calls above do not go through a real shot, so the clients are told of the same
    // hits here to show their looks.
    OnClients([&](Side& side) {
      side.foe.ClientReceiveSubWeaponShot(side.hero, standard, 0, {}, kUp, front);
      side.hero.ClientReceiveShot(side.foe, standard, 0, {}, kUp, front);
    });
    // The notes must be taken before Refill, which wipes out the differences in energy.
    NoteState(notes);
    Refill();
    Steps(2);
  }

  Notes Ordeal(const Def<AmmoData>& shell) {
    const auto& [_, hero, foe] = sides[0];
    Notes notes;
    // The same seed gives every ordeal the same luck. Without it two ordeals could differ by
    // chance, and comparing their notes would prove nothing.
    BattleRandom::Current().Reseed(3);
    Steps(2);
    // A skill that acts on some hits only has twelve rounds in which to change a note.
    for (int round = 0; round < 12; ++round) Exchange(shell, notes);

    Everywhere([](Side& side) { side.hero.ScopeButtonState(1); });
    // From here come the special occasions: a aimed scope, a hit from behind, a reported kill, low
    // energy on both tanks and a long time without damage.
    foe.ServerRegisterUserSubWeaponShot(hero, catalogue.StandardAmmo(), {}, kUp, TankArea::Back);
    hero.Killed(foe);
    hero.SetEnergy(hero.MaxEnergy() / 4);
    hero.SetTimeWithoutDamage(60);
    // About 9 percent, so the foe is below a tenth of its energy.
    foe.SetEnergy(foe.MaxEnergy() / 11);
    StepFor(1.2f);
    NoteState(notes);

    Everywhere([](Side& side) { side.hero.ScopeButtonState(0); });
    for (int life = 0; life < 6; ++life) {
      // A deadly hit is offered to the interceptors but not applied, so the hero lives on. Its
      // damage equals his energy unless a skill lowers it. The respawn raised below begins the
      // next of the six lives.
      Hit deadly(hero.Energy(), foe);
      hero.EventPostHitInterceptor.Raise(deadly);
      notes.push_back(deadly.Damage);
      hero.ResetSecondEnergy();
      hero.EventRespawn.Raise();
    }
    Steps(5);
    return notes;
  }

  // All that a skill could leave behind, on every side.
  Notes Leftovers() {
    Notes notes;
    Everywhere([&](Side& side) {
      for (const TankController* tank : {&side.hero, &side.foe}) {
        // These are 17 numbers for a tank, and 2 * 17 + 3 = 37 for a side, or 111 in a room. They
        // need not be zero, as TryAll compares them with those of a bare ordeal. The plus signs
        // turn flags into int, because the braced list must have one type.
        for (const int count :
             {tank->SkillAttributeModifiers.Count(), tank->DroneSkillAttributeModifiers.Count(),
              tank->PowerUpTimeModifier.Count(), tank->MapFovModifier.Count(),
              tank->RadioSignalModifier.Count(), tank->RadioJammingModifier.Count(),
              tank->SecondEnergy, static_cast<int>(tank->EverySecondEnergy.size()),
              +tank->AllowFireHold(), +tank->IsEnableUseCard(), +tank->IsInBlinding,
              +tank->IsDragonLuParry, +tank->EventInjured.HasHandlers(),
              +tank->EventPostHitInterceptor.HasHandlers(), +tank->EventAfterHited.HasHandlers(),
              +tank->EventAfterSubWeaponHited.HasHandlers(), +tank->DroneHitAction.HasHandlers()})
          notes.push_back(count);
      }
      const auto looks = side.world.FindAll<SkillEffectController>();
      notes.push_back(std::ranges::count_if(looks, &SkillEffectController::Running));
      notes.push_back(side.world.FindAll<SpecialAmmoController>().size());
      notes.push_back(side.world.FindAll<PowerUpControllerBase>().size());
    });
    return notes;
  }

  // Null means that no shell carries the skill, and TryAll then gives it to the hero himself.
  Def<AmmoData> ShellOf(const Def<SkillData>& skill) const {
    for (const Def<AmmoData>& ammo : catalogue.ammo) {
      if (ammo->Skill() == skill) return ammo;
    }
    return nullptr;
  }

  // For a skill that idle names, nothing is demanded of the ordeal itself, but it must still leave
  // nothing behind.
  void TryAll(const std::function<bool(const SkillData&)>& idle) {
    const Def<AmmoData> standard = catalogue.StandardAmmo();
    // The ordeal runs first, so clean is taken in the same situation as the later counts, which
    // also follow an ordeal.
    const Notes plain = Ordeal(standard), clean = Leftovers();
    for (const Def<SkillData>& skill : catalogue.skills) {
      if (skill->Templates().empty() || (skill->IsDroneSkill() && !sides[0].hero.IsServer()))
        continue;
      SCOPED_TRACE(skill->Name());
      const Def<AmmoData> shell = ShellOf(skill);
      Refill();
      // The clients get the skill too, since their own copies have to show its look.
      if (!shell) Everywhere([&](Side& side) { Give(side.hero, skill); });
      watching = true;
      seen = false;
      const bool acted = Ordeal(shell ? shell : standard) != plain;
      watching = false;
      if (!idle(*skill)) {
        EXPECT_TRUE(acted);
        EXPECT_TRUE(seen);
      }

      DieAndReturn();
      Everywhere([&](Side& side) {
        SkillControllerBase* held = side.hero.GetSkill(IdOf(skill));
        if (!held || shell) return;
        held->Dispose();
        // Disposing twice must do no more than disposing once.
        held->Dispose();
      });
      Refill();
      Everywhere([](Side& side) { side.hero.ClearSkill(SkillClassify::Tech); });
      // Lasting effects get up to 120 * 0.5 = 60 seconds to run out. Refilling at each turn keeps
      // the tanks alive meanwhile.
      for (int wait = 0; wait < 120 && Leftovers() != clean; ++wait) {
        Refill();
        StepFor(0.5f);
      }
      // Stops the whole trial, because the next skill would be measured against a spoilt state.
      ASSERT_EQ(Leftovers(), clean);
      Refill();
      // A last bare ordeal finds traces that Leftovers does not count.
      ASSERT_EQ(Ordeal(standard), plain);
    }
    EXPECT_THAT(log.Lines(Log::Level::Warning), IsEmpty());
  }

  std::vector<Side> sides;
  engine::Ref<TankController> bystander;
  bool watching = false, seen = false;
};

TEST_F(ShippedSkills, ActOnAServerShowOnItsClientsAndLeaveNothingBehind) {
  MeetInRoom();
  TryAll([](const SkillData&) { return false; });
}

TEST_F(ShippedSkills, DoTheSameOfflineButForThoseThatNeedAServer) {
  MeetOffline();
  // Skills that bring power-ups or regenerate energy need a server, so they may do nothing here.
  TryAll([](const SkillData& skill) {
    return !skill.PowerUps().empty() || skill.Regeneration().Ratio() > 0;
  });
}

TEST_F(ShippedSkills, ACommanderStrengthensTheShellsThatHisPageNames) {
  MeetOffline();
  const auto& [_, hero, foe] = sides[0];
  const auto& commanders = hero.UserProfile()->Profile().CommanderModifier();
  // The tank shares this object with the profile, so the commander added further down also counts
  // for damages().
  hero.Tank()->SetCommanderModifier(commanders);
  const auto damages = [&] {
    return std::array{
        foe.CalculateDamage(hero, Get<AmmoData>("Explosive"), TankArea::Side, 20),
        foe.CalculateDamage(hero, Get<AmmoData>("Piercing"), TankArea::Side, 20),
        foe.CalculateDamageBySubWeapon(hero, Get<AmmoData>("Rocket"), TankArea::Side, 20)};
  };
  const auto plain = damages();
  const UniqueId maela = IdOf(Get<CommanderData>("Maela"));
  commanders->GenerateAttributes({{maela, 6, 3}});
  commanders->SetUpAttributesChange({maela});
  const auto [explosive, piercing, rocket] = damages();
  // The shell already has a factor of 1.25, and the commander's 0.25 is added to it, not
  // multiplied: 100 would become 120, not 125. The margin of 1 allows for rounding.
  EXPECT_NEAR(explosive, plain[0] * 1.5 / 1.25, 1);
  EXPECT_EQ(piercing, plain[1]);
  EXPECT_NEAR(rocket, plain[2] * 1.25, 1);
}

TEST_F(ShippedSkills, ACommanderOfCardsServesOnlyTheTankThatHeIsOn) {
  MeetOffline();
  TankController& hero = sides[0].hero;
  TankNetwork::BattleProfile& profile = *hero.UserProfile();
  const UniqueId ilsabet = IdOf(Get<CommanderData>("Ilsabet"));
  profile.Profile().CommanderModifier()->GenerateAttributes({{ilsabet, 6, 3}});
  for (const auto& [crew, scale] : {std::pair{std::vector{ilsabet}, 1.25f}, {{}, 1.f}}) {
    profile.SetEquipCommanders({{hero.Tank()->UniqueId(), crew}});
    // Equipping the tank again makes the changed crew count. With the empty crew the scale must
    // fall back to 1, though the profile still has the commander.
    hero.ChangeEquippedTankByIndex(0);
    EXPECT_FLOAT_EQ(hero.PowerUpTimeModifier.Current().Scale(), scale);
    EXPECT_FLOAT_EQ(hero.PowerUpCdModifier.Current().Scale(), scale);
  }
}

TEST_F(ShippedSkills, BrokenStatesOfSpecialShellsHarmNobody) {
  MeetInRoom();
  Side& client = sides[1];
  const World::Scope scope(client.world);
  const int energy = client.hero.Energy();
  // A fixed seed, so a failure comes back with the same bytes.
  Random random(1);
  for (const Def<SkillData>& skill : catalogue.skills) {
    const auto stored = skill->SpecialAmmo().AmmoTemplate().Get();
    if (!stored) continue;
    NetworkWriter whole;
    whole(client.foe.UserId(), client.hero.UserId(), 5.f, 1.f);
    for (size_t round = 0; round < 60; ++round) {
      std::vector<uint8_t> bytes(whole.Bytes().begin(), whole.Bytes().end());
      // The early rounds cut the message to 0, 1, 2 and more bytes. Once round reaches its full
      // size, the bytes are random instead, from the start in even rounds and after the first four
      // in odd ones.
      if (round < bytes.size()) bytes.resize(round);
      for (size_t at = round % 2 * 4; round >= whole.Size() && at < bytes.size(); ++at)
        bytes[at] = static_cast<uint8_t>(random.Bits());
      auto& copy = Instantiate(*stored->Root().GetComponent<SpecialAmmoController>());
      // The first state is read, then an update from the same bytes. A reader that fails on the
      // first must not have left a target behind.
      for (const bool initial : {true, false}) {
        NetworkReader reader(bytes);
        copy.Deserialize(reader, initial);
        if (!reader.Failed()) continue;
        EXPECT_TRUE(!initial || !copy.Target());
        break;
      }
      // The delay lets the copy live into the step below with whatever it has read.
      copy.Object().Destroy(0.1f);
      client.world.Step(Clock::kPhysicsStep);
    }
  }
  EXPECT_EQ(client.hero.Energy(), energy);
  EXPECT_THAT(log.Errors(), IsEmpty());
}

}  // namespace
