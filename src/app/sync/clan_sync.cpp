#include "app/sync/clan_sync.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/requests/clan_store.h"
#include "app/requests/clans.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/sync/clan_copy.h"
#include "data/clans/clan_data.h"
#include "events/missions/missions_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_store_manager.h"
#include "ui/texts/player_text.h"

namespace App {
namespace {

using HandlerResponses::Clans::ClanLogNotice;
using HandlerResponses::Clans::ClanUserCard;

// One run for one profile. The player may leave the clan meanwhile, so it looks at the copy again
// after every wait.
class ClanSync {
 public:
  RoutineOf<bool> LoadClan() const;
  Routine LoadExtras() const;
  void Finish(UniqueId oldId) const;

 private:
  // A connect has brought another profile, perhaps another player's, with a run of its own.
  bool Outdated() const { return _profile != User::LocalProfile::Current(); }
  PlayerClan* Own() const {
    return !Outdated() && _profile->HasClan() ? _profile->PlayerClan()->Clan.get() : nullptr;
  }
  void KeepHelpedClan(const HandlerResponses::Clans::Clan& record) const;
  void KeepCards(const std::vector<ClanUserCard>& cards) const;
  static void Tell(const PlayerClanSummary& clan, const LocalizationKey& news);
  static void TellOfNew(const std::vector<PlayerClanSummary>& clans,
                        const std::vector<PlayerClanSummary>& known, const LocalizationKey& news);

  std::shared_ptr<User::LocalProfile> _profile = User::LocalProfile::Current();
};

// A player who is in a battle sees the text when he is back in the menus.
Routine TellInMenus(std::string text) {
  while (State() != AppState::Menus || ChangingScene()) co_await NextFrame{};
  GameEventsController().PlainTextPrompt(std::move(text));
}

UniqueId OwnClanId() {
  return UserProfile().HasClan() ? UserProfile().PlayerClan()->Clan->publicId : UniqueId::Empty;
}

bool StoreHasOpened() {
  const std::optional<DateTime> start = Clan().Store().StartDate();
  return !start || *start <= ServerTime();
}

// False when the server has not said which clan is the player's.
RoutineOf<bool> ClanSync::LoadClan() const {
  // Leaving the clan replaces the lists, and what was asked for before that counts no more.
  const std::shared_ptr<PlayerClanData> before = _profile->PlayerClan();
  const auto lists = (co_await GetUserClans())->ResultOr(nullptr);
  if (!lists || Outdated() || _profile->PlayerClan() != before) co_return false;
  if (!_profile->PlayerClan()) _profile->SetPlayerClan(std::make_shared<PlayerClanData>());
  const auto invitations = _profile->PlayerClan()->PendingInvites;
  const auto applications = _profile->PlayerClan()->PendingApplications;
  const UniqueId id = CopyClanLists(lists->clans, *_profile->PlayerClan());
  if (id.IsEmpty()) {
    _profile->PlayerClan()->Clan = nullptr;
    TellOfNew(_profile->PlayerClan()->PendingInvites, invitations, "clans.invitesYou");
    TellOfNew(applications, _profile->PlayerClan()->PendingApplications, "clans.declinedYou");
    co_return true;
  }

  for (const PlayerClanSummary& clan : applications)
    if (clan.publicId == id) Tell(clan, "clans.acceptedYou");

  const std::shared_ptr<PlayerClanData> dealings = _profile->PlayerClan();
  const auto record = (co_await GetClan(id))->ResultOr(nullptr);
  if (Outdated() || _profile->PlayerClan() != dealings) co_return false;
  if (record && !record->clanId.IsEmpty()) {
    const std::shared_ptr<PlayerClan> earlier =
        std::exchange(_profile->PlayerClan()->Clan, CopyClan(id, *record));
    // The player may be buying in the clan's store, whose prices go by what it has sold.
    if (earlier && earlier->publicId == id) KeepExtras(*_profile->PlayerClan()->Clan, *earlier);
    KeepHelpedClan(*record);
    if (record->clanWar) SetClanWarParticipation(record->clanWar->participating);
  }
  co_return true;
}

// Names each clan that only the first list has.
void ClanSync::TellOfNew(const std::vector<PlayerClanSummary>& clans,
                         const std::vector<PlayerClanSummary>& known, const LocalizationKey& news) {
  for (const PlayerClanSummary& clan : clans) {
    if (std::ranges::count(known, clan.publicId, &PlayerClanSummary::publicId) == 0)
      Tell(clan, news);
  }
}

void ClanSync::Tell(const PlayerClanSummary& clan, const LocalizationKey& news) {
  GetInstance().Start(TellInMenus(news.GetLocalized(Utils::EscapeTags(clan.name))));
}

// The player's battles may have begun to count for a clan since the connect.
void ClanSync::KeepHelpedClan(const HandlerResponses::Clans::Clan& record) const {
  const auto keepOwn = [this](const HandlerResponses::Clans::Player& player) {
    if (player.publicId != _profile->PublicId()) return;
    _profile->SetClanIdContributingTo(player.metadata.clanIdContributingTo);
    _profile->SetLastClanMissionContributionDate(player.metadata.lastClanMissionContributionDate);
  };
  keepOwn(record.owner);
  for (const auto& member : record.roster) keepOwn(member.user);
}

Routine ClanSync::LoadExtras() const {
  if (!Own()) co_return;
  const UniqueId id = Own()->publicId;
  ClanGiftManager().UpdateClanGiftsCache();
  const auto boxes = (co_await GetClanPackBoxs(id))->ResultOr(nullptr);
  if (boxes && Own()) Own()->packBoxs = *boxes;

  if (Own() && StoreHasOpened()) {
    const auto store = (co_await GetClanStore(id))->ResultOr(nullptr);
    if (store && Own()) Own()->store = *store;
  } else if (Own()) {
    Own()->store.reset();
  }
  if (Own()) {
    const auto cards = (co_await GetAllClanCards(id))->ResultOr(nullptr);
    if (cards && Own()) KeepCards(*cards);
  }
  if (Own()) {
    const auto ranking =
        (co_await GetMetagameHandlerClient().GetClanContributionRank(id))->ResultOr(nullptr);
    if (ranking && Own()) Own()->userContribution = ranking->userClanContribution;
  }
}

void ClanSync::KeepCards(const std::vector<ClanUserCard>& cards) const {
  Own()->clanAllCards = Own()->userCards = cards;
  std::erase_if(Own()->userCards,
                [&](const ClanUserCard& card) { return card.buyerId != _profile->Id(); });
  ClanStoreManager().InitClanCardAttribute();
}

void ClanSync::Finish(UniqueId oldId) const {
  if (Outdated()) return;
  // A player who has left by himself is no longer in the clan when the load starts.
  if (!oldId.IsEmpty() && !Own())
    GetInstance().Start(TellInMenus(
        LocalizationKey("clans.removed").GetLocalized(Utils::EscapeTags(_profile->ClanName()))));
  // The missions are asked for under the new id, also when their request leaves at once.
  _profile->SetClanId(OwnClanId());
  _profile->SetClanName(Own() ? Own()->name : "");
  _profile->SetClanLevel(Own() ? Own()->level : 0);
  MissionsManager().AskForClan9PalaceMissionData();
  _profile->ClanFinishedUpdate(OwnClanId() != oldId);
}

Routine LoadPlayerClan() {
  const UniqueId oldId = OwnClanId();
  while (UserProfile().Id().IsEmpty()) co_await NextFrame{};
  const ClanSync sync;
  if (!co_await sync.LoadClan()) co_return;
  co_await sync.LoadExtras();
  sync.Finish(oldId);
}

// One change of a clan is often heard of in several ways. While a load runs, at most one more waits
// for it, however many have asked.
struct ClanLoads {
  RoutineHandle running;
  bool wanted = false;
};

Routine UpdatePlayerClanTask() {
  while (std::exchange(Service<ClanLoads>().wanted, false)) co_await LoadPlayerClan();
}

}  // namespace

void UpdatePlayerClan() {
  if (!IsValid()) return;
  ClanLoads& loads = Service<ClanLoads>();
  loads.wanted = true;
  if (!loads.running.IsRunning()) loads.running = GetInstance().Start(UpdatePlayerClanTask());
}

void LoadNewClan(UniqueId clan) {
  UserProfile().SetClanId(clan);
  UpdatePlayerClan();
}

void UpdatePlayerClanNotice(const ClanLogNotice& notice) {
  if (!UserProfile().HasClan()) return;
  if (notice.type == "buyClanPack") ClanStoreManager().RefreshPackBoxs();
  if (notice.type == "missionRefreshed" || notice.type == "allMissionFinished")
    MissionsManager().AskForClan9PalaceMissionData();

  PlayerClan& clan = *UserProfile().PlayerClan()->Clan;
  const bool isNew = std::ranges::count(clan.notices, notice) == 0;
  DropOldNotices(clan);
  const auto place = std::ranges::find_if(
      clan.notices, [&](const auto& other) { return other.createTime <= notice.createTime; });
  if (isNew) clan.notices.insert(place, notice);
  ClanNoticesUpdated().Raise(notice.type);
}

}  // namespace App
