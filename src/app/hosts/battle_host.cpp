/*
 * Answers the battle layer's questions and carries the results of a match to the managers, the
 * profile and the server. GoToBattle notes the player's balances before the battle, and
 * OfflineMatchEnd compares the later ones with them to learn what the match has paid.
 * RegisterPlayerScore picks the points war record at the start of a match, and
 * SpendIntegralWarBattle charges that same record. Many of the other calls go straight to a
 * manager and keep nothing here.
 */
#include "battle/battle_host.h"

#include "app/clock.h"
#include "app/hosts/hosts.h"
#include "app/menu_flags.h"
#include "app/offline.h"
#include "app/overlays.h"
#include "app/requests/offline_match.h"
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/item_counts.h"
#include "app/shared/small_reports.h"
#include "app/shell/server_region.h"
#include "battle/hosting/region_ping.h"
#include "battle/records/match_end_info.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/offers/personal/war_aid_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "core/tasks/task.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "data/missions/main_mission_data.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/progress/league_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/championship/championship_data.h"
#include "events/event_state.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/missions/missions_manager.h"
#include "events/tournament/tournament_standing.h"
#include "garage/advisors/tank_advisor.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/commanders/commander_manager.h"
#include "metagame/records/clans/clan_store.h"
#include "metagame/records/events/timed_events.h"
#include "platform/localization/localization_key.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "tutorial/tutorial_steps.h"

namespace {

using HandlerResponses::Metagame::OfferData;

class AppBattleHost final : public BattleHost {
  Routine GoToBattle(Def<PlayData> play) override {
    co_await WaitWhile(App::ChangingScene);
    // The snapshot is taken once no scene change is running and before the battle starts. Taken
    // later, it could already hold a part of the pay, and the gains would come out too small.
    _beforeBattle = App::Balances::Of(App::UserProfile());
    const Def<ModeData> mode = play ? play->Mode() : nullptr;
    // A battle outside a tournament, or one without play data, stores an empty id, so the
    // tournament fought earlier does not linger as the last one.
    Tournaments::LastFought() = mode && mode->Tournament() ? IdOf(mode->Tournament()) : UniqueId();
    co_await App::GoToBattle(play);
  }
  Routine LoadSceneAdditive(AssetSystem::SceneAssetId scene) override {
    co_await AppRoot::LoadSceneAdditiveAsync(scene);
  }
  void MatchStartFailed() override {
    // Loading the menus would sign in here, and so end the player's session on his other device.
    if (App::UserKicked()) return;
    // After a match that has ended meanwhile, the menus tell what it has paid.
    const bool hasEnded = Session().IsMatchOver();
    if (!hasEnded) App::ShowErrorMessage(LocalizationKey("app.battleStartFailed").GetLocalized());
    App::GoToMenus(App::MenusScreen::Garage, hasEnded);
  }
  OrderedMap<UniqueId, std::vector<UniqueId>> AllEquipCommanders() const override {
    return App::CommanderManager().GetAllEquipCommanderIds();
  }
  bool OfflineItemLimit() const override { return App::OfflineItemLimit(); }

  // Sends the result at once when connected and otherwise leaves it to OfflineMatchEndResend. Both
  // ways carry the same report, so the id set here stays the same if the first attempt fails.
  void OfflineMatchEnd(std::shared_ptr<TankNetwork::MatchEndBattleHistoryInfo> result) override {
    Json report = result->CreatePlayerJson();
    report.Set("reportId", UniqueId::Generate());  // Lets the server recognise a repeated report.
    const User::LocalProfile& player = App::UserProfile();
    App::Balances gains = App::Balances::Of(player).Since(_beforeBattle);
    // A player without an account owns no tank yet. The one that he gets will earn the points.
    if (const Def<LeagueData>& league = player.League(); league && !player.EquippedTank())
      gains.tankTechPoints =
          report["results"]["win"].AsBool() ? league->TechPointsWin() : league->TechPointsLose();
    if (!App::IsMetagameConnected()) return App::OfflineMatchEndResend(report, gains);
    // The answer may come after this method has returned, so the callback holds copies of the
    // report and the gains. ResultOr(false) treats a failed request like a refusal: both go to the
    // resend.
    App::OfflineMatchEnd(report)->OnFinished(&App::GetInstance(), [report, gains](auto& request) {
      if (!request.ResultOr(false)) App::OfflineMatchEndResend(report, gains);
    });
  }

  bool TutorialRewardsRecorded() const override {
    return App::GetTutorialsDate(TutorialType::TutorialRewards, 1);
  }
  bool TutorialChestRecorded() const override {
    // AppProfileHost::RecordTutorialChestOpened records this same type and step 4, so the two must
    // change together.
    return App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4);
  }

  // Gives the kills made since the task began and the kills that it asks for. With 150 kills in
  // all, initKill 120 and totalKills 50 the pair is (30, 50); a negative initKill counts as 0.
  // Without a task, an offer with its event id or a condition in that offer the result is nullopt.
  std::optional<std::pair<int, int>> KillTaskProgress() const override {
    const auto* task = App::KillTaskData();
    if (!task) return std::nullopt;
    const auto& offers = Catalogue::Current().userProfileData->OfferDatas();
    const auto offer = std::ranges::find(offers, task->eid, &OfferData::eventId);
    if (offer == offers.end() || offer->winAndKill.conditions.empty()) return std::nullopt;
    return std::pair(App::UserProfile().Stats().Kills - std::max(task->info.initKill, 0),
                     offer->winAndKill.conditions.front().totalKills);
  }

  void UpDateNewMissionProgress(NewMissionType type, int value) override {
    App::MissionsManager().UpDateNewMissionProgress(type, value);
  }
  void SpecialAmmoFired() override {
    App::MissionsManager().UpdateMainMissionProgress(MainMissionType::BULLET, 1);
  }
  void MatchEbded(const MatchOutcome& outcome) override {
    App::MissionsManager().MatchEbded(outcome.victory, outcome.mode, outcome.inTournament,
                                      outcome.inParty, outcome.score);
  }
  void CheckClanMissionWar(const TankNetwork::BattleProfile& card, Ranking ranking, bool victory,
                           const TankNetwork::GameRulesInfo& rules) override {
    App::MissionsManager().CheckClanMissionWar(card, ranking, victory, rules);
  }
  void RememberAmmoCount() override { App::SetItemInventorySettings(InventoryTab::Ammo); }
  void AddNoviceRewardTotalBattles() override { App::AddNoviceRewardTotalBattles(); }

  std::span<const HandlerResponses::Clans::ClanUserCard> ClanCards() const override {
    // The returned span owns nothing, so the cards are kept in the member. The next call assigns
    // it anew, and spans from earlier calls must not be used after that.
    _clanCards = App::ClanStoreManager().ClanUserCards();
    return _clanCards;
  }
  const HandlerResponses::Clans::ClanStore* ClanStore() const override {
    return App::ClanStoreManager().ClanStore();
  }

  void RefreshIntegralMission(HandlerResponses::IntegralMissionType type, int value) override {
    App::IntegralShopManager().RefreshMission(type, value);
  }
  // Charges one battle to the record picked at the start of the match. False means that there was
  // none, and nothing is counted.
  bool SpendIntegralWarBattle() override {
    if (!_integralWarUserData) return false;
    --_integralWarUserData->battleNum;
    return true;
  }

  // The entry must have its championship set, as it must for ChampionshipTitle, BountyWarMedals
  // and SpendBountyWarStock.
  std::vector<int> RankScores(const Entry& entry) const override {
    return entry.championship->rankScore;
  }
  // Called at the start of each match. The match counts for the points war if that is on now.
  std::shared_ptr<Entry> RegisterPlayerScore(const Def<ModeData>& mode) override {
    const IntegralWarManager& war = App::IntegralWarManager();
    // Assigned for each match, null included, so a record from an earlier match is not charged
    // once the war is over.
    _integralWarUserData = war.IntegralWarActive() ? war.IntegralWarUserData() : nullptr;
    return App::ChampionshipManager().RegisterPlayerScore(mode);
  }
  std::string ChampionshipTitle(const Entry& entry) const override {
    return entry.championship->Title();
  }
  void UpdatePlayerScore(int score) override {
    App::ChampionshipManager().UpdatePlayerScore(score);
  }
  std::shared_ptr<Entry> RegisterPlayerBountyWarScore(const Def<ModeData>& mode) override {
    return App::ChampionshipManager().RegisterPlayerBountyWarScore(mode);
  }
  bool IsDoubleBattle(const Entry& entry) const override { return entry.IsDoubleBattle(); }
  int DoubleCost(const Entry& entry) const override { return entry.DoubleCost(); }
  void UpdateBountyWarPlayerScore(int kills, int deaths) override {
    App::ChampionshipManager().UpdateBountyWarPlayerScore(kills, deaths);
  }
  int BountyWarMedals(const Entry& entry, int place) const override {
    return entry.championship->MedalsFor(place);
  }
  // Takes one piece from the stock and stops at zero: 3 becomes 2, 0 stays 0. Without battle info,
  // or for an item that the stock lacks, nothing changes.
  void SpendBountyWarStock(Entry& entry, UniqueId itemId) override {
    if (!entry.championship->battleInfo) return;
    auto& stock = entry.championship->battleInfo->stock;
    const auto item = std::ranges::find(stock, itemId, &HandlerResponses::BountyStockItem::id);
    if (item != stock.end()) item->num = std::max(item->num - 1, 0);
  }

  void InjectBattleStats() override { App::Get<TankAdvisor>().InjectBattleStats(); }
  void PiggyBankBattleDeposit() override {
    App::PiggyBankManager().BattleDeposit(App::ServerTime());
  }
  std::optional<BattlePackProgress> BattlePack() const override {
    const auto* pack = App::BattlePackManager().CurrentPack();
    if (!pack) return {};
    return BattlePackProgress{pack->Points, pack->PointsToOpen(), pack->IsFull()};
  }
  void SetBattlePackPointsDiff(int points) override {
    App::BattlePackManager().PointsDiff = points;
  }
  void TryTriggerWarAid() override { App::WarAidManager().TryTriggerWarAid(); }
  std::string ServerRegion() const override {
    const App::RegionPtr& region = App::ServerRegion();
    // As long as there is no region, the base class gives the answer.
    return region ? region->Region : BattleHost::ServerRegion();
  }
  // A victory leaves the VIP flag as it was and does not clear it, while the upgrade offer is
  // marked for a refresh after wins and losses alike.
  void OffersAfterMatch(bool victory) override {
    if (!victory) App::reachVIPOfferPopup() = true;
    App::SpecialRemoteOfferManager().NeedRefreshUpgradeDisountOffer = true;
  }

  // GoToBattle must have filled this before OfflineMatchEnd reads it, or the gains would be
  // counted from empty balances.
  App::Balances _beforeBattle;
  // The cards that `ClanCards` has returned last.
  mutable std::vector<HandlerResponses::Clans::ClanUserCard> _clanCards;
  // Null when the points war was not active at the start of the match. Shared ownership keeps the
  // record alive for as long as this host holds it.
  std::shared_ptr<HandlerResponses::IntegralWarData> _integralWarUserData;
};

}  // namespace

void App::ProvideBattleHost() {
  // Registered under the interface BattleHost, since the class itself can be named in this file
  // only.
  World::Current().Provide<BattleHost>(std::make_shared<AppBattleHost>());
}
