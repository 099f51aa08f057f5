// The commanders' campaigns: the rules of the path, and a stage from the card to its chest.
#include "app/scenes.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/math/random.h"
#include "events/pve/commander_mode_select_window.h"
#include "events/pve/commander_mode_stage_select_window.h"
#include "events/pve/commander_war_join_match_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "match/hud/game_hud.h"
#include "match/results/window/battle_results_window.h"
#include "match/results/window/commander_match_result_window.h"
#include "match/start_battle_controller.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using namespace HandlerResponses::Pve;

// Tests the campaign first as rules on plain data, then through its page by taps, and last as one
// stage fought in a hosted room. The page tests go from the mode's card to the path and hold what
// is shown against the state of the campaign manager. The battle test follows the stars and the
// spent attempt from the room back into the menus. CommanderStageId and AllData link these steps,
// so a stage has to be chosen before a match is looked for.
TEST(CampaignPathTest, ATierNeverOpensOnALockedStage) {
  Replica replica;
  for (int tier = 1; tier <= 3; ++tier) {
    for (int stage = 1; stage <= 10; ++stage) {
      const UniqueId id =
          UniqueId::GenerateName(UniqueId::NamespaceOID, fmt::format("{}-{}", tier, stage));
      replica.stages[id] = {.stageId = id, .tier = tier, .stage = stage};
    }
  }
  Random random(5);
  for (int round = 0; round < 500; ++round) {
    PveProgress progress;
    int reached = random.Range(0, 31);
    for (const auto& [id, stage] : replica.stages) {
      // With 2 drawn, the first stage sees 2, the second 1 and the third 0, which stops the walk:
      // two stages have progress. With 0 nothing has.
      if (reached-- <= 0) break;
      // Mostly three stars, because a tier's chest needs them on all ten stages and that branch
      // below should come up too.
      progress.stages[id] = random.Range(0, 4) == 0 ? random.Range(1, 4) : 3;
    }
    const PveAllStageData campaign(replica, progress);
    ASSERT_TRUE(campaign.NextStage());
    const int open = campaign.NextStage()->tier;
    for (int tier = 1; tier <= open; ++tier) {
      for (const auto& from : campaign.AllStage) {
        if (!from.currentStar) continue;
        // The stage the player comes from may lie in another tier than the one opened, or be
        // absent.
        const auto opening = campaign.Open(tier, random.Range(0, 2) == 0 ? &from : nullptr);
        EXPECT_GE(opening.anchor, 0);
        EXPECT_LT(opening.anchor, 10);
        // A chest names no stage, so it leaves before the lookup. A tier may open on it only with
        // three stars everywhere, 10 * 3 = 30.
        if (opening.IsChest()) {
          EXPECT_EQ(campaign.Stars(tier), 30);
          continue;
        }
        const auto state = campaign.StateOf(*campaign.Find(tier, opening.stage));
        EXPECT_TRUE(state == PveAllStageData::StageState::Enable ||
                    state == PveAllStageData::StageState::FullStar);
      }
    }
  }
}

// The second argument runs against the number in a base reward: 1 draws from the entry marked 3
// and adds the full star tokens, 3 draws from the entry marked 1, and 4 gets nothing.
TEST(CampaignPathTest, TheRoomsSeedDrawsTheTokens) {
  const UniqueId fragment = UniqueId::NamespaceDNS, medal = UniqueId::NamespaceURL;
  Stage stage;
  stage.fullStarRewards.tokens = {{fragment, 4}};
  stage.baseRewards = {{3, {}}, {1, {}}};
  stage.baseRewards[0].reward.tokens = {{medal, 0, 2, 5}};
  stage.baseRewards[1].reward.tokens = {{medal, 0, 0, 1}};
  using Tokens = std::vector<std::pair<UniqueId, int>>;
  EXPECT_EQ(TokensOf(stage, 1, 10007), (Tokens{{fragment, 4}, {medal, 5}}));
  EXPECT_EQ(TokensOf(stage, 3, 10001), (Tokens{{medal, 1}}));
  // Only the seed differs from the line before, and the medal is gone: the draw hangs on the seed.
  EXPECT_EQ(TokensOf(stage, 3, 10000), Tokens());
  EXPECT_EQ(TokensOf(stage, 4, 10001), Tokens());
}

struct CampaignPage : ClaimsTest {
  static CommanderReplicaManager& Campaigns() { return App::CommanderReplicaManager(); }

  // By taps from the mode's card.
  Ref<CommanderModeStageSelectWindow> OpenCampaign() {
    Wait(8);  // The toasts of the day's first visit have gone then.
    Stack().ShowScreen(Screens::SelectionMode);
    const auto modes = ui::Get<ModeSelectWindow>();
    EXPECT_TRUE(Shows(modes));
    ui.Tap(*modes->GetModeItem(ModeCardType::PVEBattle), "_button");
    const auto list = ui::Get<CommanderModeSelectWindow>();
    EXPECT_TRUE(Shows(list));
    ui.Picture("campaign_list");
    static_cast<CommanderModeItem*>(ui.Get<ListView>(list, "_scroller").CellAt(0))
        ->GetComponent<Button>()
        ->Tap();
    const auto page = ui::Get<CommanderModeStageSelectWindow>();
    EXPECT_TRUE(Shows(page));
    return page;
  }
};

// Relies on a player who enters with tier 1 full and its chest not yet claimed.
TEST_F(CampaignPage, ATiersChestIsPaidOnceAndAttemptsAreSold) {
  Enter();
  const auto page = OpenCampaign();
  Wait(2);
  ui.Picture("campaign_path");
  page->OpenTier(1);
  Wait(1);
  ui.Picture("campaign_chest_ready");
  ui.Get<Button>(page, "_fullStarBox").Tap();
  // No wait lies between the two taps, so the second must not start another claim.
  ui.Get<Button>(page, "_fullStarBox").Tap();
  EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_TRUE(Campaigns().IsClaimTierReward(1));
  ExpectBothSidesAgree();

  const int times = Campaigns().pveInfo.times;
  Campaigns().BuyTimes(Campaigns().CostPrice());
  ASSERT_TRUE(PlayUntil([&] { return Campaigns().pveInfo.times == times + 1; }));
  // A bought attempt raises the price to 20, and a day later it is back at 10.
  EXPECT_EQ(Campaigns().CostPrice(), 20);
  ExpectBothSidesAgree();

  PassTime(TimeSpan::FromDays(1));
  EXPECT_TRUE(PlayUntil([] { return Campaigns().CostPrice() == 10; }));
}

TEST_F(CampaignPage, TheEndOfATierIsShownOnceAndTheNextCampaignFollowsByItself) {
  Enter();
  const auto page = OpenCampaign();
  Wait(2);
  // Gives all ten stages of tier 2 three stars, which makes the chest ready and sets off the
  // replay on the open page.
  Campaigns().FinishTierBattleCheatUse({}, 2, 3);
  // The mask must be seen to appear first; the wait for it to go could otherwise pass before the
  // replay has begun.
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(page, "_clickMask"); }));
  ASSERT_TRUE(PlayUntil([&] { return !ui.Visible(page, "_clickMask"); }));
  const auto& chest = ui.Get<CommanderTrailStageChestItem>(page, "_fullStarBox");
  EXPECT_EQ(chest.State(), CommanderTrailStageChestItem::PveChestState::CanReceive);
  page->OpenTier(2);
  EXPECT_FALSE(ui.Visible(page, "_clickMask"));

  // Kept from before the time jump, so that the following event can be told from this one.
  const UniqueId first = Campaigns().CommanderId;
  PassTime(TimeSpan::FromDays(3));
  ASSERT_TRUE(PlayUntil([&] {
    const auto* event = Campaigns().GetActivePveEvent();
    return event && event->isActive() && event->commanderId != first;
  }));
  EXPECT_TRUE(PlayUntil([&] { return !Stack().IsOnTop(page); }));
}

// After a restart the progress is not replayed, and still the player must get past the tier's end.
TEST_F(CampaignPage, AnEndCountsAsSeenEvenWhenNothingIsReplayed) {
  Enter();
  const auto page = OpenCampaign();
  const UniqueId end = Campaigns().AllData.Find(2, 10)->stageId;
  // Listing the tier's last stage as already animated before the stars arrive leaves the page
  // nothing to replay.
  Campaigns().StageAnimatorIds.push_back(end);
  Campaigns().FinishTierBattleCheatUse({}, 2, 3);
  ASSERT_TRUE(PlayUntil([&] { return Campaigns().AllData.Stars(2) == 30; }));
  // Thirty stars do not mark the end as seen; leaving the page does.
  EXPECT_FALSE(Campaigns().hasSeeFinalReward(end));
  Stack().ShowScreen(Screens::SelectionMode);
  EXPECT_TRUE(PlayUntil([&] { return Campaigns().hasSeeFinalReward(end); }));
}

TEST_F(CampaignPage, TheBattleIsForTheStageThatIsShownBeforeIt) {
  Enter();
  const auto page = OpenCampaign();
  Wait(2);
  const UniqueId chosen = Campaigns().AllData.NextStage()->stageId;
  ASSERT_EQ(Campaigns().CommanderStageId, chosen);
  ui.Tap(page, "_info/_startButton");
  const auto levels = ui::Get<LevelSelectController>();
  ASSERT_TRUE(Shows(levels));
  // A look at a stage that is still locked.
  OpenCampaign()->SelectStage(*Campaigns().AllData.Find(3, 10));
  // Proves that browsing did move the choice; without that the last check would pass for nothing.
  ASSERT_NE(Campaigns().CommanderStageId, chosen);
  Stack().ShowScreen(Screens::LevelSelection);
  ASSERT_TRUE(Shows(levels));
  levels->StartBattle();
  // StartBattle has to go back to the stage the level screen was opened for, not the one looked at
  // last.
  EXPECT_EQ(Campaigns().CommanderStageId, chosen);
}

struct StageBattle : AppWithRoomsTest {
  ui::Driver ui{world};
};

TEST_F(StageBattle, AStageIsFoughtAgainstItsBotsAndItsStarsComeBack) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  ASSERT_TRUE(PlayUntil([&] { return campaigns.GetActivePveEvent() != nullptr; }));
  ASSERT_TRUE(campaigns.GetCommanderConfig(campaigns.GetActivePveEvent()->commanderId));
  campaigns.RefreshInfo();
  ASSERT_TRUE(PlayUntil([&] { return campaigns.AllData.NextStage() != nullptr; }));
  // A copy, so its id, number and tier limit stay those from before the battle while AllData is
  // refreshed.
  const PveAllStageData::StageData stage = *campaigns.AllData.NextStage();
  EXPECT_EQ(stage.currentStar.value_or(0), 0);
  campaigns.CommanderStageId = stage.stageId;
  const int times = campaigns.pveInfo.times;
  const UniqueId torvek = Profile().UserCommanders().back().roleId;
  App::CommanderManager().SetCommanderGotoWar(true, Profile().EquippedTank()->UniqueId(), torvek);

  ui.Present<CommanderWarJoinMatchWindow>("campaign_wait");
  App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("Drill"));
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  InRoom([&] {
    EXPECT_EQ(Session().MatchInfo()->CommanderStageId, stage.stageId);
    EXPECT_EQ(Session().MatchInfo()->BotConfig->stage, stage.stage);
    TankController& player = *Session().ValidPlayerControllers().front();
    EXPECT_THAT(player.UserProfile()->CurTankEquipCommander(), testing::ElementsAre(torvek));
    // A rate of fire above the upgraded one shows that the commander's effect reaches the tank.
    EXPECT_GT(player.Tank()->CurrentAttributes().RoundsPerMinute(),
              player.Tank()->UpgradedAttributes().RoundsPerMinute());
    for (const Ref<TankController>& bot : Session().ValidBotControllers()) {
      EXPECT_EQ(bot->Tank()->Tier(), stage.tankTierLimit);
      bot->InflictDamage(bot->MaxEnergy(), player, {}, false, false, true);
    }
    Session().Status()->SetGameTime(1);
  });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  // Taken after the match and before the reward window opens. It must equal the profile after the
  // last resync, so the windows, the made-up lost result included, may add nothing.
  const auto held = Holdings(Profile());
  PlayFor(3);
  GameHud::Find()->ShowRewardWindow();
  PlayFor(3);
  ui.Picture("campaign_result");
  // A lost stage books nothing, and shows what three stars bring.
  const auto result = world.FindFirst<CommanderMatchResultWindow>();
  result->Setup(5, 1);
  result->SetupBaseReward({.softCurrency = 90, .localTP = 4}, {.soft = 30, .score = 12});
  result->Show();
  PlayFor(3);
  ui.Picture("campaign_lost");

  GameHud::Find()->GoToCommanderPVEPanel();
  ASSERT_TRUE(PlayWithRooms([] {
    // The screen manager can be absent while the menus load, so it is tested before it is asked.
    return App::State() == App::AppState::Menus && App::ScreenManager() &&
           App::ScreenManager()->IsActiveScreen(Screens::CommanderModeStageSelectScreen);
  }));
  Settle();
  ASSERT_TRUE(PlayUntil([&] { return campaigns.pveInfo.times == times - 1; }));
  EXPECT_EQ(campaigns.AllData.Find(stage.stageId)->currentStar, 3);
  Resync();
  EXPECT_EQ(Holdings(Profile()), held);
}

}  // namespace
