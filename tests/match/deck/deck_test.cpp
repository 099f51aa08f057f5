/*
 * Plays power-up cards from the deck of the battle screen and checks when a press starts an
 * effect, when it is ignored and what buttons and icons show. The fixture lays Escort in slot 0
 * and Airstrike in slot 2, leaves slot 1 empty and stops the bots. Tests press through the ui or
 * call the hud directly, as for an answer of the room, and count the effect controllers in the
 * world. How far they step the time decides what still runs.
 */
#include "battle/battle_host.h"
#include "battle/input/touch_drag.h"
#include "battle/powerups/power_up_controller_base.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/power_up_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/canvas/rect_transform.h"
#include "match/deck/gameplay_battle_deck.h"
#include "match/deck/power_up_card_button.h"
#include "match/deck/power_up_icons.h"
#include "match/deck/skill_panel.h"
#include "match/minimap/power_up_placement.h"
#include "support/engine/hand.h"
#include "support/game/hud_test.h"

namespace {

struct Deck : HudTest {
  struct Host : BattleHost {
    bool OfflineItemLimit() const override { return endless; }
    // Stays true where a card is played more than once. With false, a confirmed use can empty the
    // slot, as the test of the last card expects.
    bool endless = true;
  };

  Deck() {
    world.Provide<BattleHost>(host);
    own = &Play();
    StopBots();
    own->UserProfile()->Profile().SetBattleDeck(
        {Get<PowerUpCardData>("Escort"), nullptr, Get<PowerUpCardData>("Airstrike")});
    hud->BattleDeck().Setup(*own);
    hud->BattleDeck().SetActive(true);  // It has been hidden for lack of cards.
    StepFor(4);
  }
  PowerUpCardButton& Slot(int slot) { return *hud->BattleDeck().ButtonOf(slot); }
  // Opens the deck first if it is closed. The tap promises no effect: tests also use it on slots
  // that have to ignore it.
  void Press(int slot) {
    if (!hud->BattleDeck().Opened()) ui.Tap(hud->BattleDeck(), "_openButton");
    StepFor(0.3f);
    ui.Tap(Slot(slot), "_button");
  }
  size_t Running() { return world.FindAll<PowerUpControllerBase>().size(); }

  std::shared_ptr<Host> host = std::make_shared<Host>();
  TankController* own = nullptr;
};

TEST_F(Deck, ATapWhereACardJustWasDoesNotReachTheField) {
  Press(0);
  const Rect card = Slot(2).GetComponent<RectTransform>()->ScreenRect();
  // The spot is taken while the deck is open, since closing it takes the card away.
  const Vector2 middle = card.Min() + card.Size() / 2.f;
  hud->BattleDeck().SetOpened(false);
  StepFor(0.5f);
  EXPECT_FALSE(ui.Visible(Slot(2), "_face"));
  // The spot still counts as UI 0.5 after the closing, and no longer at 0.5 + 1 = 1.5.
  EXPECT_TRUE(TouchDrag::UIClick(middle));
  StepFor(1);
  EXPECT_FALSE(TouchDrag::UIClick(middle));
}

TEST_F(Deck, WhoSlidesOverACardToAimDoesNotPlayIt) {
  hud->BattleDeck().SetOpened(true);
  StepFor(0.5f);
  Hand hand(world);
  // A drag that begins on the card and moves by 20 is no tap, so nothing runs until the real tap
  // after it.
  hand.Drag(ui.Part(Slot(0), "_button"), {20, 0});
  EXPECT_EQ(Running(), 0);
  hand.Tap(ui.Part(Slot(0), "_button"));
  EXPECT_EQ(Running(), 1);
}

TEST_F(Deck, ACardRunsOnItsButtonWithTheDeckClosedAndCanBePlayedAgain) {
  for (int use = 0; use < 2; ++use) {
    Press(0);
    StepFor(4);
    EXPECT_TRUE(hud->BattleDeck().Opened());
    hud->BattleDeck().SetOpened(false);
    StepFor(0.5f);
    EXPECT_EQ(ui.TextOf(Slot(0), "_timeElapsedText"), "10s");
    EXPECT_FALSE(ui.Visible(Slot(2), "_face"));
    // A press on a card that already runs starts no second effect, so the count stays at 1.
    Press(0);
    EXPECT_EQ(Running(), 1);
    Picture("deck_running");
    // The first use runs out by itself, as 11 is more than the 10 seconds left, and the second is
    // ended by Finish. Both ways must free the button.
    use == 0 ? StepFor(11) : world.FindFirst<PowerUpControllerBase>()->Finish();
    Steps(2);
    EXPECT_FALSE(Slot(0).Activated());
  }
}

TEST_F(Deck, ACardThatNeedsAPlaceAsksForOne) {
  Press(2);
  // Nothing runs yet: the card in slot 2 first opens the placement map.
  EXPECT_EQ(Running(), 0);
  PowerUpPlacement* map = world.FindFirst<PowerUpPlacement>();
  ASSERT_TRUE(map);
  Picture("deck_placement");
  ui.Tap(map, "_confirmButton");
  EXPECT_FALSE(hud->BattleDeck().Opened());
}

TEST_F(Deck, TheRespawnWindowTakesThePlacementMapAndTheTipsAway) {
  Press(2);
  hud->BattleDeck().UpdatePowerUpCardTips(0);
  hud->ShowRespawnWindow(5);
  EXPECT_FALSE(world.FindFirst<PowerUpPlacement>());
  hud->HideRespawnWindow();
  // Read after the respawn window has gone again, so hiding that window must not bring the tip
  // back.
  EXPECT_FALSE(ui.Part(Slot(0), "_prop").ActiveSelf());
}

TEST_F(Deck, OnlyADeckThatTheHintHasOpenedClosesWithIt) {
  own->UserProfile()->Profile().SetBattleDeck({Get<PowerUpCardData>("Repair")});
  GameplayBattleDeck& deck = hud->BattleDeck();
  deck.Setup(*own);
  // In the first pass the hint opens a closed deck, which closes again with the respawn window. In
  // the second the player had it open, so it stays.
  for (const bool openedByPlayer : {false, true}) {
    deck.SetOpened(openedByPlayer);
    deck.SuggestCard();
    EXPECT_TRUE(deck.Opened());
    hud->ShowRespawnWindow(5);
    hud->HideRespawnWindow();
    EXPECT_EQ(deck.Opened(), openedByPlayer);
  }
}

// One that was met after a rejoin, or that a skill has started.
TEST_F(Deck, AnEffectThatWasNeverConfirmedDoesNotEndTheNextUse) {
  // The foreign effect ends before slot 2 sends its request in the first pass, and between request
  // and confirmation in the second. The confirmed use must stay active either way.
  for (const bool endsBefore : {true, false}) {
    Press(0);
    Steps(2);
    PowerUpControllerBase& effect = *world.FindFirst<PowerUpControllerBase>();
    ASSERT_TRUE(Slot(2).AttachController(effect));
    if (endsBefore) effect.Finish();
    StepFor(3);
    Slot(2).PowerUpRequested();
    if (!endsBefore) effect.Finish();
    hud->ConfirmPowerUpActivation(2, true, 10);
    Steps(2);
    EXPECT_TRUE(Slot(2).Activated());
    // Longer than the confirmed 10 seconds, so the next pass starts after this use has run out.
    StepFor(11);
  }
}

TEST_F(Deck, NoPressCountsWhileItCoolsIsBarredOrWaitsForTheRoom) {
  const auto cool = [&](float seconds) {
    // The entries 7 and -1 lie outside the cards laid here and must not disturb slot 0.
    const std::pair<int, float> state[] = {{0, seconds}, {7, 1}, {-1, 1}};
    hud->UpdateCardConnlingTime(state);
  };
  cool(7.2f);
  Press(0);
  // Whole seconds are shown and rounded up, so 7.2 reads as 8s.
  EXPECT_EQ(ui.TextOf(Slot(0), "_connlingTimeText"), "8s");
  Picture("deck_cooling");
  cool(0);
  hud->StopUseWarCard(true);
  Press(0);
  hud->StopUseWarCard(false);
  // From here slot 0 waits for the room, so the next press on it is ignored, and slot 1 has no
  // card. That makes four presses without an effect.
  Slot(0).PowerUpRequested();
  Press(0);
  Press(1);
  EXPECT_EQ(Running(), 0);

  // The refusal ends the wait of slot 0, which can then be played. Nothing waits at 4 and -1.
  for (const int slot : {0, 4, -1}) hud->ConfirmPowerUpActivation(slot, false, 0);
  Press(0);
  EXPECT_EQ(Running(), 1);
}

TEST_F(Deck, TheLastCardLeavesItsSlotEmpty) {
  host->endless = false;
  hud->ConfirmPowerUpActivation(2, true, 0);
  EXPECT_TRUE(Slot(2).Empty());
}

TEST_F(Deck, BoostsAndSkillsAreShownBesideTheMap) {
  for (int twice = 0; twice < 2; ++twice) own->ActivatePowerUp(MapItemType::DamagePowerUpItem);
  own->ActivatePowerUp(MapItemType::FireRatePowerUpItem);
  SkillPanel& skills = *world.FindFirst<SkillPanel>(Search::IncludeInactive);
  skills.SetDroneSkillState(Get<DronePowerUpData>("Tinker")->CreateItem().get());
  hud->UpdateDroneSkillCD(4.7f, 10);
  hud->UpdateDroneSkillCD(10, 10);
  hud->SetDroneSkillAdditionText(15);
  hud->SetDroneSkillInfo(UIAttrType::Movement, 0.8f);
  own->Hallucinogenic.Put(1, 3);
  hud->HallucinogenicExplosiveActive();
  ui.Tap(skills, "_techDroneContent");
  StepFor(1.5f);
  Picture("deck_icons");
  // Three boosts were activated, but the two of the same kind share an icon.
  EXPECT_EQ(world.FindAll<PowerUpIconItem>().size(), 2);
  // The 4.7 is cut to whole seconds, and the later call with 10 of 10 has left this text as it
  // was.
  EXPECT_EQ(ui.TextOf(skills, "_cd.text"), "4S");
  // The value 0.8 lies 0.2 away from 1, which is shown as 20%.
  EXPECT_EQ(ui.TextOf(world.FindFirst<DroneSkillIconItem>(), "_percentage"), "+20%");
  EXPECT_TRUE(ui.Visible(hud, "_hallucinogenicExplosiveTip"));
  // The tip is still there after 1.5 and must be gone after 1.5 + 0.6 = 2.1.
  StepFor(0.6f);
  EXPECT_FALSE(ui.Visible(hud, "_hallucinogenicExplosiveTip"));

  hud->SetDroneSkillInfo(UIAttrType::no, 0);
  // Long enough for the boosts to run out, so that neither they nor the drone's skill have an icon
  // left.
  StepFor(40);
  EXPECT_FALSE(world.FindFirst<DroneSkillIconItem>() || world.FindFirst<PowerUpIconItem>());
}

}  // namespace
