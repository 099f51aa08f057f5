/*
 * Builds the clan's news panel from the profile's clan record, the war and the mission results, by
 * showing or hiding one item for each kind of news. Enabling the panel subscribes it to these
 * sources and refreshes everything; after that, a change in one source refreshes only its own
 * items, while a clan update refreshes all. Each of these refreshes ends with RefreshEmptyPanel,
 * which reads the visibility the others have set. News about missions and cards is checked against
 * keys in the device's settings, which the two Viewed methods write.
 */
#include "social/clans/page/message_panel.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/clans/clan_war_data.h"
#include "data/clans/clan_war_week.h"
#include "data/clans/palace_mission_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/clans/social_card_item_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"
#include "social/chat/chat_entry.h"
#include "social/clans/clan_state.h"
#include "social/clans/facts/clan_log.h"
#include "social/clans/facts/clan_members.h"
#include "social/clans/page/buy_clan_item_info.h"
#include "social/clans/social_window.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/texts/player_text.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialMessagePanel);

namespace {

using ClanLogNotice = SocialMessagePanel::ClanLogNotice;
using ClanMissions = SocialMessagePanel::ClanMissions;

constexpr double kDaysOfNews = 3;

// The pointer is borrowed from the profile, which swaps its clan record when the player leaves, so
// fetch it anew in each call and don't store it.
const PlayerClan* OwnClan() {
  const User::LocalProfile& player = App::UserProfile();
  return player.HasClan() ? player.PlayerClan()->Clan.get() : nullptr;
}

// The newest notice of this type; null for none.
const ClanLogNotice* NewestOf(std::string_view type) {
  const PlayerClan* clan = OwnClan();
  if (!clan) return nullptr;
  // Takes the first match, so this relies on the notices being listed newest first.
  const auto found = std::ranges::find(clan->notices, type, &ClanLogNotice::type);
  return found == clan->notices.end() ? nullptr : &*found;
}

// The device remembers what the player has seen by these keys.
std::string SeenKey(const ClanLogNotice& notice, std::string_view what) {
  // The creation time is part of the key, so a later notice of the same type counts as unseen
  // again.
  return fmt::format("{}_{}_{}", App::UserProfile().PublicId().ToString(), what,
                     notice.createTime.ToString());
}

// The caller must make sure that there is a clan. Since lastUpdate is part of the key, a mission
// seen under one result is unseen again under a result with another update time.
std::string SeenKey(const Clan9PalaceMissionData& mission, const ClanMissions& result) {
  return fmt::format("MissionFinished_{}_{}_{}_{}", App::UserProfile().PublicId().ToString(),
                     OwnClan()->publicId.ToString(), mission.UniqueId().ToString(),
                     result.lastUpdate.ToString());
}

bool IsSeen(const std::string& key) { return Service<Settings>().HasKey(key); }
// Only the presence of the key counts; the 0 is never read here.
void MarkSeen(const std::string& key) { Service<Settings>().SetInt(key, 0); }
constexpr char kMissionRefreshed[] = "MissionRefreshed", kCardBought[] = "BuyClanCardRefreshed";

const HandlerResponses::PalaceMissionState* StateOf(const Clan9PalaceMissionData& mission,
                                                    const ClanMissions& result) {
  const auto found = std::ranges::find(result.mission, mission.UniqueId(),
                                       &HandlerResponses::PalaceMissionState::id);
  return found == result.mission.end() ? nullptr : &*found;
}

bool IsFinished(const Def<Clan9PalaceMissionData>& mission,
                const HandlerResponses::PalaceMissionState& state) {
  // Progress is worked out by the mission's own item: with a target of 50, a current value of 49
  // is unfinished, and 50 or more is finished.
  const auto item = mission->CreateItem(state);
  return item->Current >= item->Target;
}

bool IsNews(const ClanLogNotice& notice) {
  // A notice from 2.9 days ago is still news, one from exactly 3 days ago is not. Server time is
  // used, so the device's clock has no say.
  return (App::ServerTime() - notice.createTime).TotalDays() < kDaysOfNews;
}

}  // namespace

void SocialMessagePanel::Wire(Wiring& w) {
  const auto show = [](void (SocialWindow::*tab)()) {
    // The window is looked up at the click and not while wiring, so the panel doesn't need it to
    // exist earlier.
    return [tab] { (*ui::Get<SocialWindow>().*tab)(); };
  };
  w.Click(_toApplications, App::ShowClanChat);
  w.Click(_toWar, show(&SocialWindow::ShowCampaign));
  w.Click(_toResults, show(&SocialWindow::ShowCampaign));
  w.Click(_toConstruction, show(&SocialWindow::ShowConstruction));
  w.Click(_toMissions, show(&SocialWindow::ShowMission));
  w.Click(_toStore, show(&SocialWindow::ShowStore));
}

void SocialMessagePanel::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, [this] {
      // OnDisabled does not remove this subscription, so it can fire while the panel is hidden.
      // Skipping it then loses nothing, because OnEnabled refreshes everything.
      if (ActiveInHierarchy()) Refresh();
    });
  });
}

void SocialMessagePanel::OnEnabled() {
  // Both war events lead here: one changes the war record, the other whether the clan takes part,
  // and RefreshWarItems reads both.
  const auto onWar = [this] {
    RefreshWarItems();
    RefreshEmptyPanel();
  };
  App::MissionsManager().ClanMissionsUpdated.Bind(this, [this](const ClanMissions& result) {
    RefreshMissionItems(&result);
    RefreshEmptyPanel();
  });
  App::ClanWarUpdated().Bind(this, onWar);
  App::ClanWarParticipationUpdated().Bind(this, onWar);
  App::ClanNoticesUpdated().Bind(this, [this] {
    RefreshStoreItems();
    RefreshEmptyPanel();
  });
  // Catches up with whatever changed while the panel was disabled and not subscribed.
  Refresh();
}

void SocialMessagePanel::Refresh() {
  RefreshApplicationItem();
  RefreshWarItems();
  RefreshConstructionItem();
  RefreshMissionItems(App::MissionsManager().ClanMissionResult());
  RefreshStoreItems();
  // Must stay last, as it looks at the items that the calls above show or hide.
  RefreshEmptyPanel();
}

void SocialMessagePanel::OnDisabled() {
  // Counterpart of OnEnabled: a source bound there has to be removed here too, or it would keep
  // refreshing a hidden panel.
  App::MissionsManager().ClanMissionsUpdated.RemoveAll(this);
  App::ClanWarUpdated().RemoveAll(this);
  App::ClanWarParticipationUpdated().RemoveAll(this);
  App::ClanNoticesUpdated().RemoveAll(this);
}

// The stage of the war is calculated again at each call, so the countdown only has to call this
// function when it ends. If the record of a finished war still exists, no countdown is shown.
void SocialMessagePanel::RefreshWarItems() {
  const PlayerClan* clan = OwnClan();
  if (!clan) return;
  const ClanWarWeek week = ClanWarWeek::At(App::ServerTime());
  const auto& war = App::ClanWar();
  const bool hasWar = war && war->endDate;
  const bool signsUp = week.stage == ClanWarStage::Participation;
  const bool isOver = week.stage == ClanWarStage::InSettlement;
  // During sign-up the item depends on the clan's participation, and a war record isn't needed. In
  // the other stages it needs a record with an end date, which is why the branches below can use
  // `war` and `endDate` without a check.
  _warItem->SetActive(signsUp ? App::ClanWarParticipation() : hasWar);
  if (!_warItem->ActiveSelf()) return ui::StopCountdown(_warTime);
  _warButtons->SetActive(!isOver);
  _warResultButtons->SetActive(isOver);

  if (signsUp) {
    const ClanLogNotice* notice = NewestOf("warParticipation");
    // The notice's value is the membership level of the member who signed the clan up. If there is
    // no notice or no readable number, the text names the owner's role and the owner instead.
    const auto level = notice ? ParseNumber<int>(notice->targetValue) : std::nullopt;
    const std::string role = LocalizedTextsCommon::Instance().ClanMembershipsKeys.Get(
        level.value_or(PlayerClanData::kOwnerLevel));
    const auto& date = App::ClanWarDate();
    // The date from the server goes first; the start computed from the week is the fallback.
    ShowWar(_rarticipationKey,
            _rarticipationDesKey.GetLocalized(
                role, Utils::EscapeTags(level ? notice->triggerName : clan->ownerName)),
            date && date->nextClanWarStartingDate ? *date->nextClanWarStartingDate : week.warStart);
  } else if (!isOver) {
    ShowWar(_inBattleKey, _inBattleDesKey.GetLocalized(), *war->endDate);
  } else {
    const int bonus = App::ClanWarData().SyncBattleWinBonusPercentage();
    // Both scores get the same bonus percentage, so they can be compared directly. Equal scores
    // give the draw text.
    const int64_t own = war->ClanModifiedScore(bonus), other = war->OpponentModifiedScore(bonus);
    const LocalizationKey& outcome = own > other   ? _warVictoryDesKey
                                     : own < other ? _warDefeatDesKey
                                                   : _warDrawDesKey;
    // The empty key hides the state line, and the countdown runs to the next sign-up.
    ShowWar({}, outcome.GetLocalized(Utils::EscapeTags(war->opponentName)), week.nextParticipation);
  }
}

void SocialMessagePanel::ShowWar(const LocalizationKey& state, std::string description,
                                 std::optional<DateTime> until) {
  _warState->SetActive(static_cast<bool>(state));
  if (state) _warState->SetText(state.GetLocalized());
  _warDescription->SetText(std::move(description));
  const auto ended = [this] {
    // When the time is up, the next stage is worked out from server time. This may hide the item,
    // so the empty panel is checked again.
    RefreshWarItems();
    RefreshEmptyPanel();
  };
  // Without an end time no countdown is started and the time text is hidden.
  const bool runs = until && ui::StartCountdown(_warTime, *until, {.ended = ended});
  _warTime->SetActive(runs);
}

// The clan's chat has the buttons to answer them.
void SocialMessagePanel::RefreshApplicationItem() {
  const int count = ApplicationsToAnswer();
  _applicationItem->SetActive(count > 0);
  _applicationText->SetText(_applicationKey.GetLocalized(count));
}

void SocialMessagePanel::RefreshConstructionItem() {
  const PlayerClan* clan = OwnClan();
  // A chest is ready if it is not yet claimed, the player has the points and the clan has the
  // level. With 300 points in a level 4 clan, a chest that asks for 250 points and level 4 is
  // ready; one that asks for level 5 is not.
  const auto canClaim = [clan](const auto& chest) {
    return std::ranges::count(clan->userContribution->claimChestLevels, chest.chestLevel) == 0 &&
           clan->userContribution->chestScore >= chest.chestScore &&
           clan->level >= chest.needClanLevel;
  };
  constexpr int kFirstLevelWithChests = 2;
  // The order matters: canClaim uses the clan and the contribution unchecked, so both are tested
  // before any_of calls it.
  const bool shown = clan && clan->userContribution && clan->level >= kFirstLevelWithChests &&
                     std::ranges::any_of(App::Clan().ClanChestLevels(), canClaim);
  _constructionItem->SetActive(shown);
  if (shown) _constructionText->SetText(_constructionKey.GetLocalized(clan->level));
}

void SocialMessagePanel::RefreshMissionItems(const ClanMissions* result) {
  const bool refreshed = HasMissionRefreshed(), finished = HasMissionFinished(result),
             allFinished = HasAllMissionFinished(result);
  _missionRefreshed->SetActive(refreshed);
  _missionFinished->SetActive(finished);
  _allMissionsFinished->SetActive(allFinished);
  // The panel holds three separate notes and stays open while at least one of them is shown.
  _missionPanel->SetActive(refreshed || finished || allFinished);
}

bool SocialMessagePanel::HasMissionRefreshed() {
  const ClanLogNotice* notice = NewestOf("missionRefreshed");
  return notice && !IsSeen(SeenKey(*notice, kMissionRefreshed));
}

bool SocialMessagePanel::HasMissionFinished(const ClanMissions* result) {
  // No result yet means nothing to report. The clan is checked because SeenKey needs its id.
  if (!result || !OwnClan()) return false;
  for (const auto& mission : App::MissionsManager().GetCurrentClanMissions()) {
    const auto* state = StateOf(*mission, *result);
    if (!state) return false;
    if (IsFinished(mission, *state) && !IsSeen(SeenKey(*mission, *result))) return true;
  }
  return false;
}

// Whether the reward for completing all missions can be claimed.
bool SocialMessagePanel::HasAllMissionFinished(const ClanMissions* result) {
  if (!result || !NewestOf("allMissionFinished")) return false;
  const size_t count = App::MissionsManager().GetCurrentClanMissions().size();
  for (const auto& reward : App::MissionsManager().GetCurrentMissionReward()) {
    // Looks for the reward whose targets are as many as the current missions. With 9 missions, a
    // reward for 3 is passed over and the one for 9 decides. The count > 0 test keeps a reward
    // without targets from matching an empty mission list.
    if (count > 0 && reward->TargetMissions().size() == count)
      return reward->CreateItem(*result)->State == Clan9PalaceRewardData::RewardState::CanCollet;
  }
  return false;
}

void SocialMessagePanel::RefreshStoreItems() {
  const auto start = App::Clan().Store().StartDate();
  // A store without a start date counts as open.
  const bool shown = (!start || *start <= App::ServerTime()) && HasStoreRefreshed();
  _storePanel->SetActive(shown);
  if (shown) _storeItems->Setup(GetStoreItemForClan());
}

bool SocialMessagePanel::HasStoreRefreshed() {
  const ClanLogNotice* notice = NewestOf("buyClanCard");
  return notice && !IsSeen(SeenKey(*notice, kCardBought)) && IsNews(*notice);
}

std::vector<ClanLogNotice> SocialMessagePanel::GetStoreItemForClan() {
  std::vector<ClanLogNotice> news;
  if (!OwnClan()) return news;
  for (const ClanLogNotice& notice : OwnClan()->notices) {
    // Lists each card once: if two members bought the same card, the first notice in the log
    // stands for both. Notices whose card can't be found are left out.
    if (notice.type == "buyClanCard" && ClanCardOf(notice) && IsNews(notice) &&
        !IsSeen(SeenKey(notice, kCardBought)) &&
        std::ranges::count(news, notice.targetName, &ClanLogNotice::targetName) == 0)
      news.push_back(notice);
  }
  return news;
}

void SocialMessagePanel::RefreshEmptyPanel() {
  // Reads each item's own flag, which doesn't depend on whether the panel's parents are visible.
  _emptyPanel->SetActive(!_applicationItem->ActiveSelf() && !_warItem->ActiveSelf() &&
                         !_constructionItem->ActiveSelf() && !_missionPanel->ActiveSelf() &&
                         !_storePanel->ActiveSelf());
}

void SocialMessagePanel::MissionRefreshedViewed() {
  if (!OwnClan()) return;
  if (const ClanLogNotice* notice = NewestOf("missionRefreshed"))
    MarkSeen(SeenKey(*notice, kMissionRefreshed));
  // Only missions that are finished now are marked, so one that is completed later still shows up
  // as news.
  if (const ClanMissions* result = App::MissionsManager().LastClanMissionResult()) {
    for (const auto& mission : App::MissionsManager().GetCurrentClanMissions()) {
      const auto* state = StateOf(*mission, *result);
      if (state && IsFinished(mission, *state)) MarkSeen(SeenKey(*mission, *result));
    }
  }
  // Saved once, after all keys are set.
  Service<Settings>().Save();
}

void SocialMessagePanel::StoreItemRefreshedViewed() {
  // Without such a notice there is nothing to mark, and the settings are not written.
  if (const ClanLogNotice* notice = NewestOf("buyClanCard")) {
    MarkSeen(SeenKey(*notice, kCardBought));
    Service<Settings>().Save();
  }
}
