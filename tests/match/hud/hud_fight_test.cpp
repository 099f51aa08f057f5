/*
 * Fights a standing foe in a real battle and checks the HUD's parts for it: sight, fire button,
 * energy bars, shell drawer, deck and second weapon. Begin enters the battle, stops the bots and
 * sets the foe ahead of the player; PutAhead then rearranges the scene, after which a few steps
 * let the HUD catch up. Input goes through a simulated hand where touch itself matters, and
 * through direct calls on the HUD where just the display does. Profile and device settings that
 * the battle reads at its start have to be made before Begin.
 */
#include "battle/input/input_controller.h"
#include "battle/visual/load_template.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/graphics/image.h"
#include "engine/device/device.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/physics/collider.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/hud/ammo/ammo_selector.h"
#include "match/hud/ammo/ammo_slot.h"
#include "match/hud/bars/energy_bar.h"
#include "match/hud/guns/reload_rings.h"
#include "match/hud/guns/sight_aim.h"
#include "profile/local_profile.h"
#include "support/engine/hand.h"
#include "support/game/hud_test.h"

namespace {

using testing::HasSubstr;

// The player faces one standing foe in the open.
struct HudFight : HudTest {
  // Fills own and foe, which the helpers below follow without a check. The foe ends up 22 ahead
  // with a yaw of 180, so it faces the player.
  void Begin() {
    Service<TankModels>().wanted = true;
    own = &Play();
    own->InputController()->SetEnabled(true);
    StopBots();
    foe = &Enemy();
    StepFor(2);
    PutAhead(*foe, 22, 180);
    StepFor(0.5f);
  }
  // Places a tank relative to the player's line of fire. A yaw of 0 turns its back to him and 180
  // its front; a negative distance puts it behind him, and aside shifts it across the line.
  void PutAhead(TankController& tank, float distance, float yaw, float aside = 0) {
    const Vector3 ahead = own->FireDirection();
    tank.Object().SetPosition(own->Position() + ahead * distance + glm::cross(kUp, ahead) * aside);
    tank.Object().SetRotation(LookRotation(ahead) * Yaw(yaw));
    // The tank's state and its visual are both brought to the new place at once, so it does not
    // glide there from the old one.
    tank.InitState();
    tank.TankVisual().InstantSync();
  }
  EnergyBar& Bar() const { return *hud->EnergyBarOf(foe->UserId()); }
  SightAim& Sight() const { return ui.Get<SightAim>(hud, "_sightAim"); }
  AmmoSelector& Selector() const { return ui.Get<AmmoSelector>(hud, "_ammoSelector"); }
  float Fill(ui::Driver::Owner owner, std::string_view part) const {
    return ui.Get<Image>(owner, part).FillAmount();
  }

  Ref<TankController> own, foe;
  Hand hand{world};
};

TEST(Magazine, FillsItsRings) {
  struct Case {
    int shells, extra;
    float main, second;
  };
  // Shells beyond the extra ones fill the rings, and the next ring shows the reload. With 3 shells
  // and 2 extra, one is left: the main ring is full and the second stands at 0.25. With 1 shell
  // and 2 extra both rings show the reload.
  const Case cases[] = {{0, 0, 0.25f, 0}, {1, 0, 1, 0.25f}, {3, 0, 1, 1},
                        {2, 2, 0.25f, 0}, {3, 2, 1, 0.25f}, {1, 2, 0.25f, 0.25f}};
  for (const Case& c : cases) {
    const Magazine magazine{.reload = 0.25f, .shells = c.shells, .extraInRings = c.extra};
    EXPECT_EQ(std::pair(magazine.MainAmount(), magazine.SecondAmount()),
              std::pair(c.main, c.second))
        << c.shells << " shells, " << c.extra << " extra";
  }
}

TEST_F(HudFight, AGunWithACardsShellsLooksReadyAndTellsTheirNumber) {
  Begin();
  own->SetPregressUiShowShells(2);
  own->SetAmmoutUiShowShells(2);
  for (const int shells : {2, 1}) {
    // The reload is given as 0, which would otherwise cover the button, yet the mask has to be
    // empty while shells are left.
    hud->UpdateReload(0, shells, shells, 2, true);
    EXPECT_EQ(Fill(hud, "_fireMask"), 0);
    EXPECT_EQ(ui.TextOf(hud, "_shellsCount"), fmt::format("x{}", shells));
  }
}

TEST_F(HudFight, TheSightFollowsTheSideThatItTouches) {
  Begin();
  TankAttributes flanker = own->BaseAttributes();
  // A bonus for hits in the back makes the side that the sight touches visible in its text. The
  // changed attributes have to be cached again before they count.
  flanker._backDamageMultiplier = 1.25f;
  own->SetBaseAttributes(flanker);
  own->CacheAttributes();
  // The foe shows its front, where there is no bonus, so the text is the bare distance. It reads
  // 18 and not 22, as the 22 is measured between the tanks' positions.
  PutAhead(*foe, 22, 180);
  Steps(2);
  EXPECT_EQ(ui.TextOf(hud, "_distanceText"), "18m");
  PutAhead(*foe, 22, 0);
  Steps(2);
  EXPECT_THAT(ui.TextOf(hud, "_distanceText"), HasSubstr("% damage)"));

  // The ally stands at 12, in front of the foe at 22, so the sight meets the friend first.
  PutAhead(Ally(), 12, 0);
  Steps(2);
  EXPECT_TRUE(ui.Visible(hud, "_friendlyImage"));
  EXPECT_FALSE(ui.Visible(hud, "_crosshairImage"));
  EXPECT_FALSE(ui.Visible(hud, "_distanceText"));

  // No frame runs in between: the HUD must not hand out a tank that has just been destroyed.
  Ally().Object().DestroyNow();
  EXPECT_EQ(hud->AimingAt(), nullptr);
}

TEST_F(HudFight, TheSightsColourAndTipTellTheBonus) {
  Begin();
  const auto colorAt = [&](float bonus) { return Sight().InterpolateSightColor(bonus, true); };
  // White at no bonus, then a blend that is full at half a bonus either way, so 3 looks like 0.5.
  // At 0.25 the blue lies midway between white's 1 and its final value.
  EXPECT_EQ(colorAt(0), Color::White());
  EXPECT_EQ(colorAt(3), colorAt(0.5f));
  EXPECT_EQ(colorAt(-3), colorAt(-0.5f));
  EXPECT_NEAR(colorAt(0.25f).b, (1 + colorAt(0.5f).b) / 2, 1e-5);
  EXPECT_EQ(Sight().InterpolateSightColor(0, false).a, 0.5f);
  // 0.125 is 12.5 percent and is written as 12; without a bonus there is no text at all.
  EXPECT_EQ(Sight().GetCalculateDamageMultilierTips(0.125f), "(+12% damage)");
  EXPECT_EQ(Sight().GetCalculateDamageMultilierTips(0), "");
}

TEST_F(HudFight, AShotShowsOnTheBarAndOnTheRings) {
  Begin();
  // The ally is nearer than the foe but stands aside, out of the line of fire, so the shot passes
  // it and the order of the two bars can be compared below.
  PutAhead(Ally(), 14, 20, -8);
  const int before = foe->Energy();
  hand.Tap(ui.Part(hud, "_fireButton"));
  StepFor(0.3f);
  ASSERT_LT(foe->Energy(), before);
  // Energy after minus energy before, so a loss of 300 would read -300.
  EXPECT_EQ(ui.TextOf(Bar(), "_damageText"), fmt::to_string(foe->Energy() - before));
  EXPECT_FLOAT_EQ(Bar().EnergyPercentage(), foe->EnergyRatio());
  // The trailing strip still shows some of the energy just lost; it meets the real value in the
  // check further down.
  EXPECT_GT(Fill(Bar(), "_sliderEffect"), foe->EnergyRatio());
  EXPECT_FLOAT_EQ(Fill(hud, "_fireMask"), 1 - own->ReloadPercent());
  EXPECT_TRUE(ui.Visible(hud, "_loadingTimeText"));
  // The bar of the nearer tank is drawn over that of the farther one.
  EXPECT_GT(hud->EnergyBarOf(Ally().UserId())->Layer().SortingOrder(),
            Bar().Layer().SortingOrder());

  own->SetEnergy(own->Energy() * 2 / 5);
  hud->HitMe(50);
  hud->PlayCritical(foe->UserId());
  StepFor(0.2f);
  Picture("hud_fight");
  Service<Screen>().SetSize(960, 540);
  StepFor(0.3f);
  Picture("hud_fight_small");

  StepFor(1);
  EXPECT_FLOAT_EQ(Fill(Bar(), "_sliderEffect"), foe->EnergyRatio());
  hand.Tap(ui.Part(hud, "_scopeButton"));
  Picture("hud_scope");
  EXPECT_TRUE(hud->ScopeEnable());
}

TEST_F(HudFight, TheNamesOfTwoTanksSideBySideDoNotCoverEachOther) {
  Begin();
  const auto placeOfName = [&](const TankController& tank) {
    return RectOf(ui.Part(hud->EnergyBarOf(tank.UserId()), "_tag")).ScreenRect();
  };
  PutAhead(Ally(), 24, 180, 3);
  StepFor(1);
  const Rect near = placeOfName(*foe), far = placeOfName(Ally());
  // First makes sure that the names really compete for room: their centres are closer than one
  // name's width. The farther name must then begin at the nearer one's top, give or take a pixel.
  EXPECT_LT(std::abs(near.Center().x - far.Center().x), near.width);
  EXPECT_GE(far.y, near.Max().y - 1);

  // Now 11 apart across the line of fire, the names no longer meet, and the farther one has to
  // come down by more than 10 pixels.
  PutAhead(*foe, 22, 180, -4);
  PutAhead(Ally(), 24, 180, 7);
  StepFor(1);
  EXPECT_LT(placeOfName(Ally()).y, far.y - 10);
}

TEST_F(HudFight, ANameThatMakesRoomForOneDoesNotCoverAnother) {
  Begin();
  const std::vector<TankController*> tanks = Tanks();
  // A bot that is neither the foe nor the ally, so three names stand behind each other.
  const auto third = std::ranges::find_if(
      tanks, [&](auto* tank) { return tank->IsBot() && tank != foe.Get() && tank != &Ally(); });
  ASSERT_NE(third, tanks.end());
  PutAhead(*foe, 16, 180);
  PutAhead(Ally(), 23, 180);
  PutAhead(**third, 30, 180);
  const auto placeOfName = [&](const TankController& tank) {
    return RectOf(ui.Part(hud->EnergyBarOf(tank.UserId()), "_tag")).ScreenRect();
  };
  // Lifting the nearest name through ten heights, from 4 to 8.5, pushes it into the others. A name
  // that steps away from one neighbour could land on the next, so the farthest is compared with
  // both.
  for (float height = 4; height < 9; height += 0.5f) {
    SCOPED_TRACE(height);
    hud->SetEnergyBarOffset(foe->UserId(), kUp * height);
    StepFor(1);
    const Rect far = placeOfName(**third);
    for (const TankController* nearer : {foe.Get(), &Ally()})
      EXPECT_LT(far.Intersection(placeOfName(*nearer)).height, 2);
  }
}

TEST_F(HudFight, AFingerAimsOnTheFireButtonAndFiresWhenItLetsGo) {
  Begin();
  const Vector3 aim = own->FireDirection();
  hand.Press(ui.Part(hud, "_fireButton"));
  hand.MoveBy({-40, 0}, 20);
  Steps(3);
  EXPECT_NE(own->FireDirection(), aim);
  // The gun is still loaded although the finger has been down and has turned it: the shot belongs
  // to the release.
  EXPECT_TRUE(own->CanFire());
  hand.Release();
  Steps(3);
  EXPECT_FALSE(own->CanFire());
}

TEST_F(HudFight, AHeldFireButtonLetsGoWhenItIsHidden) {
  Begin();
  own->SetAllowFireHold(true);
  hand.Press(ui.Part(hud, "_fireButton"));
  // With holding allowed the gun fires while the finger is still down, so it is reloading by now.
  StepFor(0.7f);
  EXPECT_FALSE(own->CanFire());
  EXPECT_TRUE(ui.Visible(hud, "_holdFire"));
  // The finger is not lifted. If the hidden button still counted as held, the gun would keep
  // firing; being loaded after six seconds shows that it stopped.
  hud->ShowBattleControls(false);
  StepFor(6);
  EXPECT_TRUE(own->CanFire());
}

TEST_F(HudFight, AWallHidesTheBarButNotTheMarkOfRevenge) {
  Begin();
  Bar().SetRevengeIcon(true);
  Steps();
  EXPECT_TRUE(Bar().InView());

  SceneObject& wall = world.Create("Wall");
  wall.layer = Layers::Wall;
  // At 12 ahead the wall stands between the player and the foe at 22.
  wall.SetPosition(own->Position() + own->FireDirection() * 12.f);
  wall.SetLocalScale({6, 30, 6});
  wall.AddComponent<BoxCollider>();
  Steps();
  EXPECT_FALSE(Bar().InView());
  EXPECT_TRUE(ui.Get<Image>(Bar(), "_revengeIcon").IsActiveAndEnabled());

  // This overrides the wall, but not a foe behind the player, as the next move shows.
  hud->SetEnergyAwaysVisible(foe->UserId());
  Steps();
  EXPECT_TRUE(Bar().InView());
  PutAhead(*foe, -30, 0);
  Steps();
  EXPECT_FALSE(Bar().InView());
  EXPECT_FALSE(ui.Get<Image>(Bar(), "_revengeIcon").Enabled());
}

TEST_F(HudFight, ABarBeyondTheRadioShowsForAWhileAfterAHit) {
  Begin();
  EXPECT_FALSE(Bar().CanShow(5000));
  // Two changes with a step between them: the text names the latest, +7, and not the sum of -23.
  foe->SetEnergy(foe->Energy() - 30);
  Steps();
  foe->SetEnergy(foe->Energy() + 7);
  // The bar is still allowed at 4.5 seconds after the last change and no longer at 5.5, even for a
  // distance of 5000.
  StepFor(4.5f);
  EXPECT_EQ(ui.TextOf(Bar(), "_damageText"), "+7");
  EXPECT_TRUE(Bar().CanShow(5000));
  StepFor(1);
  EXPECT_FALSE(Bar().CanShow(5000));
}

TEST_F(HudFight, TheWordsOnAimingGoOnceThePlayerHasAimedForAWhile) {
  // Platform and number of battles are set before Begin, so the HUD finds them when the battle
  // starts.
  Service<Device>().platform = Platform::Linux;
  User::LocalProfile::Current()->SetStats({.Battles = 3});
  Begin();
  EXPECT_TRUE(ui.Visible(hud, "_aimHint"));
  hand.Press({700, 420});
  hand.MoveBy({300, 0}, 100);
  hand.Release();
  EXPECT_FALSE(ui.Visible(hud, "_aimHint"));
}

TEST_F(HudFight, ThePlayersOwnBarCountsInWholeNumbers) {
  Begin();
  const auto tell = [&](int energy, int second) {
    hud->UpdateEnergyBar(own->UserId(), energy, 2000, 0, second);
    return std::pair(ui.TextOf(hud, "_playerDamageText"), ui.TextOf(hud, "_localPlayerBlood"));
  };
  using Texts = std::pair<std::string, std::string>;
  // Gives the bar a starting value; each later text is the difference from the call before it.
  tell(2000, 0);
  // Shares of the 2000 are rounded up: 1999 still reads 100%, and 3, which is 0.15 percent, reads
  // 1%, so a living tank is not shown at zero.
  EXPECT_EQ(tell(1999, 0), Texts("-1", "100%"));
  EXPECT_EQ(tell(100, 0), Texts("-1899", "5%"));
  EXPECT_EQ(tell(3, 0), Texts("-97", "1%"));
  EXPECT_EQ(tell(1000, 0), Texts("+997", "50%"));
  // The second energy is told apart from the first, in its own colour: 500 of 2000 makes +25%.
  EXPECT_THAT(tell(1000, 500).second,
              testing::MatchesRegex("50%<color=#[0-9A-F]{8}>.\\+25 ?%.</color>"));
}

TEST_F(HudFight, ASelfDestructCountsDownAndClears) {
  Begin();
  hud->PlaySelfExplosionCountDown(foe->UserId(), 5, false);
  // The count shows whole seconds begun downwards: 4 right after the start of 5, and 2 when about
  // half has passed. After 5.7 seconds in all the icon is gone.
  EXPECT_EQ(ui.TextOf(Bar(), "countDownTimeText"), "4");
  // A long run of wide letters and every mark switched on make the bar as crowded as this test
  // can, for the picture.
  Bar().SetUserClan(std::string(24, 'W'));
  Bar().SetVipInfo(true, 7);
  Bar().SetUserSkill(Get<SkillData>("Sprinter"));
  Bar().SetIntegralState(true);
  Bar().SetRevengeIcon(true);
  foe->SecondEnergy = own->SecondEnergy = 200;
  hud->PlaySelfExplosionCountDown(own->UserId(), 5, true);
  Picture("hud_bar_in_full");
  StepFor(2.5f);
  EXPECT_EQ(ui.TextOf(Bar(), "countDownTimeText"), "2");
  StepFor(3.2f);
  EXPECT_FALSE(ui.Visible(Bar(), "countDownTimeIcon"));
}

TEST_F(HudFight, OnlyButtonsCatchTouches) {
  Begin();
  StepFor(2);
  // Tries 64 by 36 points, 20 pixels apart. A point may hit nothing, but whatever it hits must
  // have a press handler on itself or above it; a mere picture there would swallow the touch.
  for (float x = 10; x < 1280; x += 20) {
    for (float y = 10; y < 720; y += 20) {
      const SceneObject* hit = Service<EventSystem>().Hit({x, y});
      if (hit) ASSERT_TRUE(hit->GetComponentInParent<IPressHandler>()) << hit->Path();
    }
  }
}

TEST_F(HudFight, TheDrawerSelectsWhatIsHeldAndRemembersIt) {
  Begin();
  // The profile is given three of the first shell and none of the second, so just the first can be
  // fired.
  const Def<AmmoData> held = catalogue.ammo[1], spent = catalogue.ammo[2];
  own->UserProfile()->AddAmmo(held, 3, false);
  ui.Tap(Selector(), "_current");
  StepFor(0.5f);
  EXPECT_TRUE(Selector().Opened());
  Picture("hud_drawer");

  Selector().SelectAmmo(held);
  StepFor(0.5f);
  EXPECT_FALSE(ui.Visible(Selector(), "_drawer"));
  EXPECT_EQ(ui.TextOf(Selector(), "_current/_amount"), "3");
  EXPECT_TRUE(ui.Visible(Selector(), "_current/_ShootingBreathingAnim"));
  Picture("hud_ammo");

  // Choosing a shell that has run out falls back to the standard one. It does not replace the
  // remembered choice, which Setup brings back.
  Selector().SelectAmmo(spent);
  EXPECT_TRUE(own->SelectedAmmo()->Standard());
  Selector().Setup(*own);
  EXPECT_EQ(own->SelectedAmmo(), held);
}

TEST_F(HudFight, TheDrawerClosesByItselfExceptWhileItIsTaught) {
  Begin();
  // The drawer is asked to close after one second and looked at after 1.2. After 4 battles it has
  // closed, after 5 it is still open.
  for (const auto& [battles, staysOpen] : {std::pair(4, false), std::pair(5, true)}) {
    User::LocalProfile::Current()->SetStats({.Battles = battles});
    Selector().OpenSelector(1);
    StepFor(1.2f);
    EXPECT_EQ(Selector().Opened(), staysOpen);
  }
}

TEST_F(HudFight, EmptyPlacesOfABountyWarTakeDifferentShells) {
  // The one given shell keeps its place, and the empty ids take the next ones of the catalogue
  // without repeating it.
  const UniqueId ids[] = {IdOf(catalogue.ammo[1]), {}, {}};
  EXPECT_THAT(AmmoSelector::BountyWarAmmo(ids),
              testing::ElementsAre(catalogue.ammo[1], catalogue.ammo[2], catalogue.ammo[3]));
}

// Both open by themselves when a battle begins.
TEST_F(HudFight, TheOpenDeckLeavesRoomForAFullDrawer) {
  // Three equipped shells fill the drawer, and they have to be in the profile before the battle
  // starts.
  User::LocalProfile::Current()->EquippedAmmos() = {catalogue.ammo[1]->CreateItem(),
                                                    catalogue.ammo[2]->CreateItem(),
                                                    catalogue.ammo[3]->CreateItem()};
  Begin();
  own->UserProfile()->Profile().SetBattleDeck(
      {Get<PowerUpCardData>("Escort"), nullptr, Get<PowerUpCardData>("Airstrike")});
  hud->BattleDeck().SetActive(true);
  hud->BattleDeck().Setup(*own);
  StepFor(4);
  Selector().OpenSelector();
  ui.Tap(hud->BattleDeck(), "_openButton");
  StepFor(0.5f);
  Picture("hud_deck_and_drawer");
  const Rect cards = ui.Get<RectTransform>(hud->BattleDeck(), "_items").ScreenRect();
  const auto& first = *ui.Part(Selector(), "_drawer").GetComponentInChildren<AmmoSlot>();
  // The right edge of the cards may touch the left edge of the drawer's first slot but not pass
  // it.
  EXPECT_LE(cards.Max().x, first.GetComponent<RectTransform>()->ScreenRect().Min().x);
}

TEST_F(HudFight, TheSubWeaponShowsItsMagazineOrItsReload) {
  User::LocalProfile& player = *User::LocalProfile::Current();
  // Takes the first tank of the catalogue with a machine gun; the test relies on there being one.
  const auto gunner =
      std::ranges::find(catalogue.tanks.Items(), AccessoryWeapon::MachineGun,
                        [](const auto& tank) { return tank->AccessoryWeaponType(); });
  player.EquippedTanks()[0] = (*gunner)->CreateItem();
  // All main parts are upgraded before the tank is equipped, so that the second weapon comes
  // unlocked.
  for (const TankPartName part : kMainTankParts)
    player.EquippedTanks()[0]->PartsUpgrades().Set(part, 99);
  player.SetEquippedTank(player.EquippedTanks()[0]);
  Begin();
  ASSERT_TRUE(ui.Visible(hud, "_subWeaponPanel"));
  EXPECT_FALSE(ui.Visible(hud, "_subWeaponLockedPanel"));
  hand.Tap(ui.Part(hud, "_subWeaponButton"));
  Steps(3);
  EXPECT_LT(own->SubWeaponShells(), own->MaxSubWeaponShells());
  hud->UpdateCharge(0.6f, true);
  hud->BattleDeck().SetActive(true);
  Picture("hud_sub_weapon");

  // With shells left the panel gives their number. With none it hides the number and shows the
  // time instead, 3.6 seconds written as 4S.
  hud->UpdateSubWeaponReload(0, 12, true, true, 0, 30, false);
  EXPECT_EQ(ui.TextOf(hud, "_subWeaponShellsCount"), "12");
  hud->UpdateSubWeaponReload(0.5f, 0, true, true, 3.6f, 30, false);
  EXPECT_FALSE(ui.Visible(hud, "_subWeaponShellsCount"));
  EXPECT_EQ(ui.TextOf(hud, "_subWeaponReloadTime"), "4S");
  // This returns the first argument of the last update, the 0.5, and not the 3.6 seconds on
  // display.
  EXPECT_EQ(hud->RemainingLoadingTimeOfMachineGun(), 0.5f);

  hud->LoadGunTip();
  EXPECT_TRUE(ui.Visible(hud, "_subWeaponPanel/_tipGo"));
  StepFor(1.1f);
  EXPECT_FALSE(ui.Visible(hud, "_subWeaponPanel/_tipGo"));
}

}  // namespace
