#include "social/clans/social_window.h"

#include "app/menus/description_popups.h"
#include "core/types/unique_id.h"
#include "engine/base/pending.h"

REGISTER_COMPONENT(SocialWindow);

bool SocialWindow::IsAvailable() {
  Pending("the clan's page");
  return false;
}

bool SocialWindow::HasAlert() {
  Pending("the clan's page");
  return false;
}

bool SocialWindow::HasHelpRequests() {
  Pending("the clan's page");
  return false;
}

void SocialWindow::ShowClan() { Pending("the clan's page"); }

bool SocialWindow::ClanRefreshing() const {
  Pending("the clan's page");
  return false;
}

SocialTab SocialWindow::CurrTab() const {
  Pending("the clan's page");
  return {};
}

void SocialWindow::SetActiveTab(SocialTab tab) { Pending("the clan's page"); }

void SocialWindow::ShowFrontPage() { Pending("the clan's page"); }

void SocialWindow::ShowFrontPageRanking() { Pending("the clan's page"); }

void SocialWindow::ShowFrontPageEdit() { Pending("the clan's page"); }

void SocialWindow::ShowMembers() { Pending("the clan's page"); }

void SocialWindow::ShowLegionSearch() { Pending("the clan's page"); }

void SocialWindow::ShowConstruction() { Pending("the clan's page"); }

void SocialWindow::ShowStoreRecord() { Pending("the clan's page"); }

void SocialWindow::ShowStoreRanking() { Pending("the clan's page"); }

void SocialWindow::ShowCampaign() { Pending("the clan's page"); }

void SocialWindow::ShowCampaignSupremacy() { Pending("the clan's page"); }

void SocialWindow::ShowCampaignParticipation() { Pending("the clan's page"); }

void SocialWindow::ShowCampaignDetails() { Pending("the clan's page"); }

void SocialWindow::ShowCampaignArchives() { Pending("the clan's page"); }

void SocialWindow::ShowAccelerate() { Pending("the clan's page"); }

void SocialWindow::ShowStore() { Pending("the clan's page"); }

void SocialWindow::ShowMission() { Pending("the clan's page"); }

void SocialWindow::ShowLegionSearch(UniqueId clanId) { Pending("the clan's page"); }

bool SocialWindow::SocialCheckBack() {
  Pending("the clan's page");
  return false;
}

void SocialWindow::ActiveMissionHandPanel(bool show) { Pending("the clan's page"); }

void SocialWindow::OpenSocialDescription() {
  App::OpenDescriptionPopup(App::DescriptionType::SocialDescription);
}

void SocialWindow::CreateLegion() { Pending("the clan's page"); }

void SocialWindow::OpenLegionSearchPopup() { Pending("the clan's page"); }

void SocialWindow::OpenClanRankingListScreen() { Pending("the clan's page"); }

void SocialWindow::OpenClanWarScreen() { Pending("the clan's page"); }

void SocialWindow::LeaveClan() { Pending("the clan's page"); }

void SocialWindow::KickPlayer(UniqueId publicId) { Pending("the clan's page"); }

void SocialWindow::PromotePlayer(UniqueId publicId) { Pending("the clan's page"); }

void SocialWindow::DemotePlayer(UniqueId publicId) { Pending("the clan's page"); }

void SocialWindow::InvitePlayer(UniqueId publicId) { Pending("the clan's page"); }

void SocialWindow::OpenProfileWindow(UniqueId publicId) { Pending("the clan's page"); }

SocialStoreWindow* SocialWindow::StoreWindow() const {
  Pending("the clan's page");
  return nullptr;
}

const std::vector<PlayerLeaderboardInfo>* SocialWindow::ClanMemeberInfos() const {
  Pending("the clan's page");
  return nullptr;
}

void SocialWindow::SetUpClanMembersLists() { Pending("the clan's page"); }

void SocialWindow::ReloadLogs() { Pending("the clan's page"); }

void SocialWindow::ReloadPacks() { Pending("the clan's page"); }

void SocialWindow::RefreshStoreAlert() { Pending("the clan's page"); }

void SocialWindow::OpenRulePopup() { Pending("the clan's page"); }

void SocialWindow::CloseRulePopup() { Pending("the clan's page"); }

Button* SocialWindow::RuleBtn() const {
  Pending("the clan's page");
  return nullptr;
}

void SocialWindow::ShowCloseTip() { Pending("the clan's page"); }
