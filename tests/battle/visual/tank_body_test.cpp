/*
 * Checks how the drawn body of a tank follows its controller through driving, shots, death and a
 * new life, and how outline, X-ray, cloak, shield and sound behave on it. The tests give a
 * command, let frames or seconds pass, and then read transforms, materials or mixer weights. That
 * wait matters, because fades and flying parts need time to reach their end. Pictures are saved
 * along the way for a person to look at and are not compared.
 */
#include "battle/audio/battle_audio.h"
#include "battle/effects/shield_animator_controller.h"
#include "battle/effects/shield_tank_controller.h"
#include "battle/effects/tank_bullet.h"
#include "battle/effects/tank_shot_effects.h"
#include "battle/visual/skidmarks.h"
#include "engine/audio/audio_mixer.h"
#include "support/battle/looks_test.h"
#include "support/engine/sound_recorder.h"

namespace {

using testing::Contains;
using testing::IsEmpty;
using enum TankVisualMode;
using ShieldState = ShieldAnimatorController::ShieldAnimatorState;

TEST_F(LooksTest, ATankDrivesShootsDiesAndComesBackWhole) {
  Begin();
  TankController& target = Opponent({0, 0, 20}, 70);
  SceneObject &turret = *BodyOf(target).Turret(), &drawn = BodyOf(Own()).Object();
  // Kept to prove that the turret leaves its place at death and returns to exactly this one.
  const Vector3 seat = turret.LocalPosition();
  Own().MoveDirection({0, 1});
  RunFor(0.7);
  photographer.Save("battle_0_drive");
  EXPECT_NE(drawn.Find("Sprocket1")->LocalRotation(), Quaternion());
  EXPECT_THAT(world.FindAll<Skidmarks>(),
              Contains(testing::Property(&Skidmarks::NumMarks, testing::Gt(10))));
  Own().MoveDirection({0, 0});
  RunFor(1.5);
  EXPECT_LT(glm::distance(drawn.Position(), Own().Position()), 0.1f);

  Look(Own().Position() + Vector3(3, 6, -11), Own().Position() + Vector3(0, 2, 6));
  // Created only now, so it hears the shot and its impact but not the drive before.
  const SoundRecorder sounds;
  Fire(Own());
  EXPECT_TRUE(BodyOf(Own()).Shooting());
  for (const int frame : {1, 2, 3}) {
    photographer.Save(fmt::format("battle_{}_shot", frame));
    // The pictures are taken 4 and then 8 frames apart, close together while the flash is short.
    Frames(4 * frame);
  }
  EXPECT_THAT(sounds.played, Contains("shot").Times(1));
  EXPECT_THAT(sounds.played, Contains("clang"));

  // Takes exactly the energy that is left, which is enough to kill.
  target.InflictDamage(target.Energy(), Own(), {}, false, false, true);
  // The waits add up, so the pictures show 0.07, 0.32, 0.82 and 1.92 s after the death.
  for (int picture = 4; const double wait : {0.07, 0.25, 0.5, 1.1}) {
    RunFor(wait);
    photographer.Save(fmt::format("battle_{}_end", picture++));
  }
  EXPECT_GT(glm::distance(turret.LocalPosition(), seat), 1);
  EXPECT_FALSE(BodyOf(Own()).Shooting());

  // Being alive is not enough, as the body may become visible later than the controller revives.
  ASSERT_TRUE(RunUntil([&] { return target.IsAlive() && target.TankVisual().Visible(); }, 20));
  EXPECT_EQ(turret.LocalPosition(), seat);
  EXPECT_GT(BodyOf(target).Customs().BaseBodyMaterial()->GetFloat("_RimIntensity"), 0);
  EXPECT_THAT(log.Lines(Log::Level::Warning), IsEmpty());
}

TEST_F(LooksTest, SkidMarksAreARingThatAJumpDoesNotJoin) {
  Skidmarks& marks = Add<Skidmarks>();
  marks.maxMarksPerTrack = 4;
  const auto add = [&](float z) {
    marks.AddSkidMark({-1, 0, z}, {1, 0, z}, kForward, kForward, kUp);
    Frames();
  };
  add(0);
  // Marks that are added before Begin are dropped.
  EXPECT_EQ(marks.NumMarks(), 0) << "there is no map yet";
  Begin();
  for (const float z : {0.f, 0.5f, 1.f, 9.f, 9.5f}) add(z);

  const auto corners = marks.GetComponent<MeshRenderer>()->GetMesh()->Vertices();
  std::vector<std::pair<float, float>> leftTrack;
  // The left track fills the first half of the corners, with four to a mark: the first lies at its
  // start and the third at its end.
  for (size_t first = 0; first < corners.size() / 2; first += 4)
    leftTrack.emplace_back(corners[first].position.z, corners[first + 2].position.z);
  // The five marks go into slots 0, 1, 2, 3 and 0 again, so 9 to 9.5 has replaced the very first.
  // The jump from 1 to 9 starts a mark of no length instead of a long streak.
  EXPECT_EQ(leftTrack, (decltype(leftTrack){{9, 9.5f}, {0, 0.5f}, {0.5f, 1}, {9, 9}}));
  // Slot 0 now holds the newest mark and slot 1 the oldest, which has to be fainter.
  EXPECT_GT(corners[0].color.a, corners[4].color.a);
}

TEST_F(LooksTest, ASubWeaponReusesBulletsAndTakesThemAlong) {
  const auto armed = std::ranges::find_if(catalogue.tanks, [&](const Def<TankData>& tank) {
    return Model(tank->Name()).Object().Find("Turret/SecondMuzzle1") != nullptr;
  });
  TankBody& body = Model((*armed)->Name());
  const auto volley = [&] {
    for (int shot = 0; shot < 3; ++shot) body.SubWeaponShoot(nullptr, {0, 1, 30}, -kForward);
    RunFor(2);
    // Inactive bullets count too, so a second volley that made new ones would raise the number.
    return world.FindAll<TankBullet>(Search::IncludeInactive).size();
  };
  const size_t bullets = volley();
  EXPECT_GE(bullets, 3u);
  EXPECT_EQ(volley(), bullets);
  body.Destroy();
  // Destroy does not act at once, so the frames give it time.
  Frames(2);
  EXPECT_THAT(world.FindAll<TankBullet>(Search::IncludeInactive), IsEmpty());
}

TEST_F(LooksTest, TheBarrelsOfAMachineGunTurnWhileItFires) {
  TankBody& body = Model("Monolith");
  const SceneObject& barrels = *body.Object().Find("Turret/Barrels");
  const auto turns = [&] {
    // Copied by value, so that it keeps the old rotation while the barrels go on turning.
    const Quaternion before = barrels.LocalRotation();
    Frames(3);
    return Angle(before * kUp, barrels.LocalRotation() * kUp) > 5;
  };
  EXPECT_FALSE(turns());
  // A bullet every 0.1 s keeps the barrels going. After the last one this wait and the 0.3 s below
  // leave them time to stop.
  for (int bullet = 0; bullet < 4; ++bullet, RunFor(0.1)) {
    body.SubWeaponShoot(nullptr, {0, 1, 30}, -kForward);
    EXPECT_TRUE(turns());
  }
  RunFor(0.3);
  EXPECT_FALSE(turns());
}

TEST_F(LooksTest, TheOutlineWinsUnlessCloakedAndThenTheXRay) {
  struct Case {
    bool outline, xRay, cloak;
    TankVisualMode mode;
    const char* shader;
  };
  // An outline beats the X-ray, a cloak beats the outline, and with all three at once the X-ray
  // shows.
  for (const Case& c :
       {Case{false, false, false, Base, "Paint"}, Case{true, true, false, Outline, "Paint/Outline"},
        Case{true, false, true, Cloak, "Cloak"}, Case{true, true, true, XRay, "Paint/XRay"}}) {
    TankBody& body = Model("Thistle");
    // Nothing is called for a mode that is off, so the first case sees an untouched body.
    if (c.outline) body.ApplyOutline(true);
    if (c.xRay) body.ApplyXRay(true);
    if (c.cloak) body.ApplyCloak(true);
    Frames();
    EXPECT_EQ(body.VisualMode(), c.mode);
    EXPECT_EQ(body.Customs().BodyRenderMesh()->SharedMaterial()->Shader(), c.shader);
  }
}

TEST_F(LooksTest, ACloakIsTheTanksOwnAndCanBeRenewedWhileItFades) {
  TankBody &hidden = Model("Thistle"), &dimmed = Model("Thistle");
  const auto charge = [](TankBody& body) {
    return body.GetMaterial(TankVisualCustoms::VisualPart::Body)->GetFloat("_Charge");
  };
  // Set before the cloak, so this one fades to 0.9 instead of 0. With a shared material both tanks
  // would end at the same charge.
  dimmed.SetCloakCharge(0.9f);
  hidden.ApplyCloak(true);
  dimmed.ApplyCloak(true);
  RunFor(1.1);
  EXPECT_EQ(charge(hidden), 0);
  EXPECT_EQ(charge(dimmed), 0.9f);
  EXPECT_FALSE(hidden.Customs().EffectParent()->ActiveSelf());
  // At a charge of 0.9 the tank can still be seen, and its effects stay on.
  EXPECT_TRUE(dimmed.Customs().EffectParent()->ActiveSelf());

  hidden.RemoveCloak();
  RunFor(0.5);
  // Comes while the fade back is only half a second old. That fade must not finish later and undo
  // the new cloak.
  hidden.ApplyCloak(true);
  RunFor(1);
  EXPECT_EQ(charge(hidden), 0);
  hidden.RemoveCloak();
  RunFor(1.1);
  EXPECT_EQ(hidden.VisualMode(), Base);
  EXPECT_TRUE(hidden.Customs().EffectParent()->ActiveSelf());
}

// The effects on a tank hide with its cloak, and from its own player's scope.
TEST_F(LooksTest, ACloakAndAScopeHideEffectsUntilBothHaveEnded) {
  TankBody& body = Model("Thistle");
  // Waits out a fade of the cloak before it looks.
  const auto shown = [&] {
    RunFor(1.1);
    return body.Customs().EffectParent()->ActiveSelf();
  };
  body.ApplyCloak(true);
  body.Customs().HideAllAddEffect(false);
  // Leaving the scope, which is what true means here, must not bring the effects back while the
  // cloak lasts.
  body.Customs().HideAllAddEffect(true);
  EXPECT_FALSE(shown());
  body.Customs().HideAllAddEffect(false);
  body.RemoveCloak();
  EXPECT_FALSE(shown());
  body.Customs().HideAllAddEffect(true);
  EXPECT_TRUE(shown());
}

TEST_F(LooksTest, AShieldFollowsItsScheduleSurvivesANewBodyAndLeavesNothing) {
  Begin();
  ShieldTankController& shield = ShieldTankController::CreateUnder(world.Create("Card"));
  // A Ref turns false once its object is destroyed, which the last line relies on.
  const Ref<ShieldAnimatorController> bubble = shield.Shield();
  shield.Setup(Own());
  shield.OpenScheduled(2);
  RunFor(0.2);
  photographer.Save("shield_0_rising");
  RunFor(0.8);
  // Called after 1 s, this moves the end from 2 s to 3 s. At 2.5 s the shield is therefore still
  // charged, and past 3.6 s it is off.
  shield.OpenScheduled(2);
  Own().SetVisual(&Model("Anvil", Own().Position()));
  RunFor(1.5);
  ASSERT_EQ(bubble->State(), ShieldState::Charged);
  // The bubble has to move to the new body, or it would vanish with the old one.
  EXPECT_TRUE(bubble->Object().IsChildOf(Own().TankBody()));
  photographer.Save("shield_1_up");
  bubble->ReceivedShot(Opponent({10, 0, -4}, 0), TankArea::Side);
  Frames(6);
  photographer.Save("shield_2_hit");
  RunFor(1.1);
  EXPECT_EQ(bubble->State(), ShieldState::Off);

  // Opened without an end, so only the destruction of its controller can take the bubble away.
  shield.Open();
  RunFor(1);
  shield.Object().Destroy();
  RunFor(1);
  EXPECT_FALSE(bubble);
}

TEST_F(LooksTest, TheMixerFollowsScopeShotsAndTheEnd) {
  BattleAudio& audio = BattleAudio::CreateUnder(world.Create("Hud"));
  const auto mixer = Asset<AudioMixer>("audio/battle/mixer").Get();
  audio.TankFiredEffect();
  RunFor(0.3);
  audio.TankFiredEffect();
  EXPECT_EQ(mixer->WeightOf("SnapshotFire"), 1);
  audio.ToggleScope(true);
  // Read without any wait, so the change of the scope takes effect at once, even in the middle of
  // a shot.
  EXPECT_EQ(mixer->WeightOf("SnapshotScopedFire"), 1);
  RunFor(0.25);
  EXPECT_EQ(mixer->WeightOf("SnapshotScoped"), 1);
  audio.PlayBattleVictory();
  RunFor(2.1);
  EXPECT_EQ(mixer->WeightOf("SnapshotOver"), 1);
  audio.Object().DestroyNow();
  // The mixer is an asset that outlives the audio object, so it has to be back at its default
  // snapshot for the next user.
  EXPECT_EQ(mixer->WeightOf("Snapshot"), 1);
}

}  // namespace
