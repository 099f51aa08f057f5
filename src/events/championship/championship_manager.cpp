#include "events/championship/championship_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(ChampionshipManager);
REFRESH_AFTER_SYNC(Championship, App::RefreshChampionship);

void ChampionshipManager::RefreshChampionships() { Pending("the championships"); }

bool ChampionshipManager::IsAvailable() {
  Pending("the championships");
  return false;
}

std::vector<ChampionshipManager::ChampionshipPtr> ChampionshipManager::NormalChampionships() const {
  Pending("the championships");
  return {};
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::BaseChampionship() const {
  Pending("the championships");
  return {};
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::BountyWarChampionship() const {
  Pending("the championships");
  return {};
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::GetById(UniqueId id) const {
  Pending("the championships");
  return {};
}

bool ChampionshipManager::HasActiveChampionship() const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::HasActiveBountyWarChampionship() const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::ChampionshipRunningByEventId(std::string_view eventId) const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::ChampionshipRunningById(UniqueId id) const {
  Pending("the championships");
  return false;
}

ChampionshipManager::EntryPtr ChampionshipManager::ChampionshipEntry() const {
  Pending("the championships");
  return {};
}

ChampionshipManager::EntryPtr ChampionshipManager::BountyWarChampionshipEntry() const {
  Pending("the championships");
  return {};
}

bool ChampionshipManager::IsPlayerSigned() const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::IsBountyWarPlayerSigned() const {
  Pending("the championships");
  return false;
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::PlayerChampionship() const {
  Pending("the championships");
  return {};
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::PlayerBountyWarChampionship() const {
  Pending("the championships");
  return {};
}

ChampionshipRoundType ChampionshipManager::PlayerRound() const {
  Pending("the championships");
  return ChampionshipRoundType::None;
}

ChampionshipRoundType ChampionshipManager::BountyWarPlayerRound() const {
  Pending("the championships");
  return ChampionshipRoundType::None;
}

bool ChampionshipManager::PlayerHasPrizesToClaim() const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::BountyWarPlayerHasPrizesToClaim() const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::BountyWarResultDisplay() const {
  Pending("the championships");
  return false;
}

ChampionshipManager::Ranking ChampionshipManager::ChampionshipRanking() const {
  Pending("the championships");
  return {};
}

ChampionshipManager::Ranking ChampionshipManager::BountyWarChampionshipRanking() const {
  Pending("the championships");
  return {};
}

int ChampionshipManager::PlayerRankingPosition() const {
  Pending("the championships");
  return kUnranked;
}

int ChampionshipManager::BountyWarPlayerRankingPosition() const {
  Pending("the championships");
  return kUnranked;
}

int ChampionshipManager::BountyWarLocalPlayerRanking() const {
  Pending("the championships");
  return kUnranked;
}

int ChampionshipManager::CurrentNumberOfQualified() const {
  Pending("the championships");
  return 0;
}

int ChampionshipManager::BountyWarCurrentNumberOfQualified() const {
  Pending("the championships");
  return 0;
}

bool ChampionshipManager::IsRankingDataCached() const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::IsBountyWarRankingDataCached() const {
  Pending("the championships");
  return false;
}

const HandlerResponses::PlayerInfoInRank* ChampionshipManager::GetPlayerRankingInfo(
    UniqueId publicId) const {
  Pending("the championships");
  return nullptr;
}

const HandlerResponses::PlayerInfoInRank* ChampionshipManager::GetBountyWarPlayerRankingInfo(
    UniqueId publicId) const {
  Pending("the championships");
  return nullptr;
}

const HandlerResponses::PlayerInfoInRank* ChampionshipManager::GetBountyWarHistoryRankingInfo(
    UniqueId publicId) const {
  Pending("the championships");
  return nullptr;
}

std::vector<int> ChampionshipManager::PlayerScores() const {
  Pending("the championships");
  return {};
}

std::vector<int> ChampionshipManager::BountyWarPlayerScores() const {
  Pending("the championships");
  return {};
}

std::vector<int> ChampionshipManager::PlayerBurntScores() const {
  Pending("the championships");
  return {};
}

std::vector<int> ChampionshipManager::BountyWarPlayerBurntScores() const {
  Pending("the championships");
  return {};
}

std::vector<int> ChampionshipManager::BountyWarPlayerDeaths() const {
  Pending("the championships");
  return {};
}

std::vector<bool> ChampionshipManager::BountyWarPlayerDoubles() const {
  Pending("the championships");
  return {};
}

int ChampionshipManager::PlayerScore() const {
  Pending("the championships");
  return 0;
}

int ChampionshipManager::PlayerBurntScore() const {
  Pending("the championships");
  return 0;
}

bool ChampionshipManager::PlayerMatchesCompleted() const {
  Pending("the championships");
  return false;
}

bool ChampionshipManager::BountyWarPlayerMatchesCompleted() const {
  Pending("the championships");
  return false;
}

int ChampionshipManager::PlayerMatchesBurnt() const {
  Pending("the championships");
  return 0;
}

int ChampionshipManager::BountyWarPlayerMatchesBurnt() const {
  Pending("the championships");
  return 0;
}

int ChampionshipManager::RetryCost() const {
  Pending("the championships");
  return 0;
}

int ChampionshipManager::BountyWarRetryCost() const {
  Pending("the championships");
  return 0;
}

ChampionshipManager::EntryPtr ChampionshipManager::RegisterPlayerScore(const Def<ModeData>& mode) {
  Pending("the championships");
  return {};
}

ChampionshipManager::EntryPtr ChampionshipManager::RegisterPlayerBountyWarScore(
    const Def<ModeData>& mode) {
  Pending("the championships");
  return {};
}

void ChampionshipManager::UpdatePlayerScore(int score) { Pending("the championships"); }

void ChampionshipManager::UpdateBountyWarPlayerScore(int score, int deaths) {
  Pending("the championships");
}

void ChampionshipManager::RefreshChampionshipEntry() { Pending("the championships"); }

void ChampionshipManager::RefreshRanking() { Pending("the championships"); }

void ChampionshipManager::SignUpPlayerInChampionship(ChampionshipPtr championship,
                                                     std::function<void()> callback) {
  Pending("the championships");
}

void ChampionshipManager::JoinChampionship() { Pending("the championships"); }

void ChampionshipManager::LeaveChampionship() { Pending("the championships"); }

void ChampionshipManager::ClaimChampionshipRewards(ChampionshipPtr championship) {
  Pending("the championships");
}

bool ChampionshipManager::BountyWarBuySuit(UniqueId championshipId, UniqueId suitId) {
  Pending("the championships");
  return false;
}

void ChampionshipManager::BountyWarEquipSuit(HandlerResponses::BountyItemType kind,
                                             UniqueId championshipId,
                                             const std::vector<UniqueId>& itemIds) {
  Pending("the championships");
}

void ChampionshipManager::BountyWarSetIsDouble(UniqueId championshipId, bool active) {
  Pending("the championships");
}

void ChampionshipManager::UpdateChampionshipById(const ChampionshipInfo::MessageInfo& info) {
  Pending("the championships");
}

void App::RefreshChampionship() {
  Log::Info("Refreshing championships");
  ChampionshipManager().RefreshChampionships();
}

const std::map<UniqueId, HandlerResponses::PlayerInfoInRank>* ChampionshipManager::RankingData()
    const {
  Pending("the championships");
  return nullptr;
}

std::vector<int> ChampionshipManager::GetPlayerScoresById(UniqueId publicId) const {
  Pending("the championships");
  return {};
}

std::vector<int> ChampionshipManager::GetPlayerBountyWarScoresById(UniqueId publicId) const {
  Pending("the championships");
  return {};
}

std::vector<int> ChampionshipManager::GetPlayerBurntScoresById(UniqueId publicId) const {
  Pending("the championships");
  return {};
}

std::vector<int> ChampionshipManager::GetBountyWarPlayerBurntScoresById(UniqueId publicId) const {
  Pending("the championships");
  return {};
}

TaskPtr<std::shared_ptr<HandlerResponses::ChampionshipExtendBattleInfo>>
ChampionshipManager::UpdateEquipTechIds(UniqueId championshipId,
                                        const std::vector<UniqueId>& techIds) {
  Pending("the championships");
  return nullptr;
}

ChampionshipManager::ChampionshipPtr ChampionshipManager::ParseChampionship(
    const HandlerResponses::Championship& record) const {
  Pending("the championships");
  return nullptr;
}

ChampionshipManager::EntryPtr ChampionshipManager::ParseChampionshipEntry(
    const HandlerResponses::ChampionshipEntry& record) const {
  Pending("the championships");
  return nullptr;
}

void ChampionshipManager::ActivateQAChampionshipBattleRoyale(int roundDuration,
                                                             int intervalDuration) {
  Pending("the championships");
}

void ChampionshipManager::ActivateQAChampionshipFreeForAll(int roundDuration,
                                                           int intervalDuration) {
  Pending("the championships");
}

void ChampionshipManager::ActivateQAChampionshipBountyWar(int roundDuration, int intervalDuration) {
  Pending("the championships");
}
