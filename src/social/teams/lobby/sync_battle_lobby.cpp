#include "social/teams/lobby/sync_battle_lobby.h"

#include "app/catalogue.h"
#include "app/push_events.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/clans/clan_war_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/toasts/game_events_controller.h"
#include "match/start_battle_controller.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/clan_state.h"
#include "social/clans/war/clan_war_controller.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SyncBattlePlayerCell);
REGISTER_COMPONENT(SyncBattleLobbyClan);
REGISTER_COMPONENT(SyncBattleLobbyWindow);

void SyncBattlePlayerCell::Setup(UniqueId playerId, UniqueId clanId, bool hideIdentity) {
  _empty = playerId.IsEmpty();
  _notSet->SetActive(_empty);
  _set->SetActive(!_empty);
  _playerName = "???";
  _name->SetText(_playerName);
  const auto* clan = App::ClanWarContributionsDict().Find(clanId);
  if (_empty || !clan) return;
  const auto player = std::ranges::find(clan->contributions, playerId,
                                        &HandlerResponses::Clans::ClanWarContribution::publicId);
  if (player == clan->contributions.end()) return;
  _playerName = player->name;
  if (!hideIdentity) Reveal();
  const auto& ranks = Catalogue::Current().ranks;
  _badge->SetSprite(ranks.Get(player->rankId, ranks[0])->Sprite());
}

void SyncBattlePlayerCell::Reveal() {
  if (!_empty) _name->SetText(_playerName);
}

void SyncBattleLobbyClan::Setup(UniqueId clanId) {
  const auto& war = App::ClanWar();
  if (!war) return;
  const bool own = clanId == war->clanId;
  if (own)
    _badge->Setup(war->clanBadgeShape, war->clanBadgeShapeColor, war->clanBadgeOverlay,
                  war->clanBadgeOverlayColor, war->clanBadgeSymbol, war->clanBadgeSymbolColor);
  else
    _badge->Setup(war->opponentBadgeShape, war->opponentBadgeShapeColor, war->opponentBadgeOverlay,
                  war->opponentBadgeOverlayColor, war->opponentBadgeSymbol,
                  war->opponentBadgeSymbolColor);
  _name->SetText(own ? war->clanName : war->opponentName);
  std::vector<UniqueId> players;
  if (war->syncBattle && war->syncBattle->lobby) {
    for (const auto& member : war->syncBattle->lobby->players) {
      if (member.clanId == clanId) players.push_back(member.publicId);
    }
  }
  players.resize(std::max(players.size(), _players.size()));
  for (size_t i = 0; i < _players.size(); ++i) _players[i]->Setup(players[i], clanId, !own);
}

void SyncBattleLobbyClan::RevealPlayers() {
  for (const auto& player : _players) player->Reveal();
}

void SyncBattleLobbyWindow::Wire(Wiring& w) {
  w.Click(_leaveLobbyButton, &SyncBattleLobbyWindow::Back);
  for (const auto& card : _equipCardItems)
    w.On(card->EventCardSelected, &SyncBattleLobbyWindow::QuickEquiPressed);
}

void SyncBattleLobbyWindow::OnCreated() {
  Window::OnCreated();
  for (int slot = 0; const auto& card : _equipCardItems) card->slot = slot++;
  App::ClanWarUpdated().Bind(this, [this] {
    // The player may have been removed from the clan.
    if (_takesPart && !App::UserProfile().HasClan()) return App::ScreenManager()->Close(this);
    UpdateUI();
  });
  App::ClanWarContributionsUpdated().Bind(this, &SyncBattleLobbyWindow::UpdateUI);
  App::SyncBattleStartInSeconds().Bind(this, &SyncBattleLobbyWindow::SyncBattleStart);
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this](auto) { LeaveIfClosed(); });
  App::ScreenManager()->HideScreenEvent.Bind(this, [this](auto) { LeaveIfClosed(); });
  // The server removes players from the lobby when their connection breaks, so the player joins
  // again after a reconnect.
  App::ServerSyncDone().Bind(this, [this] {
    if (_takesPart) Join();
  });
}

void SyncBattleLobbyWindow::Join() {
  _takesPart = true;
  const auto request = App::SetSyncBattleParticipation(App::UserProfile().ClanId(), true);
  request->OnFinished([self = Ref(this), task = request.get()](Framework::Task<>&) {
    if (!self || !self->_takesPart) return;
    if (task->ResultOr(nullptr)) {
      // Loads the names of new members. After a reconnect, the stored record of the war may also be
      // older than the player's return to the lobby.
      if (auto* wars = App::Find<ClanWarController>()) wars->UpdateClanWar();
      return;
    }
    // There was no answer, so the player has not been refused. He joins again after the reconnect.
    if (task->IsFaulted()) return App::ResyncServer();
    App::GameEventsController().PlainTextPrompt(self->_refusedKey.GetLocalized());
    App::ScreenManager()->Close(self);
  });
}

void SyncBattleLobbyWindow::LeaveIfClosed() {
  if (!_takesPart ||
      std::ranges::count(App::ScreenManager()->Screens(), AnyRef(Screens::SyncBattleLobby)) > 0)
    return;
  _takesPart = false;
  App::SetSyncBattleParticipation(App::UserProfile().ClanId(), false);
  // Removes the player from the stored lobby at once, because the push of a battle that is just
  // starting may still arrive.
  if (!App::ClanWar() || !App::ClanWar()->syncBattle) return;
  auto state = *App::ClanWar()->syncBattle;
  if (state.lobby)
    std::erase_if(state.lobby->players, [](const auto& member) {
      return member.publicId == App::UserProfile().PublicId();
    });
  App::ApplySyncBattleChanges(state);
}

void SyncBattleLobbyWindow::Show() {
  Window::Show();
  _starts = false;
  _leaveLobbyButton->SetActive(true);
  _bonus->SetText(_bonusKey.GetLocalized(App::ClanWarData().SyncBattleWinBonusPercentage()));
  _statusLabel->SetText(_waitingForPlayersKey.GetLocalized());
  for (const auto& card : _equipCardItems) card->Refresh();
  UpdateUI();
  // The lobby may have been opened for the countdown of a battle. The player has already joined in
  // that case.
  if (App::Get<StartBattleController>().IsSearching()) return;
  Join();
}

void SyncBattleLobbyWindow::UpdateUI() {
  // When the countdown has started, the server's lobby is already used for the next battle.
  if (!Active() || !App::ClanWar() || _starts) return;
  _myClan->Setup(App::ClanWar()->clanId);
  _opponentClan->Setup(App::ClanWar()->opponentId);
}

void SyncBattleLobbyWindow::SyncBattleStart(int remainingSeconds) {
  _takesPart = false;
  _starts = true;
  if (!Active()) return;
  _statusLabel->SetText(_battleStartsInKey.GetLocalized(remainingSeconds));
  _leaveLobbyButton->SetActive(false);
  _opponentClan->RevealPlayers();
  Stop("ForbidLeaving");
  Start("ForbidLeaving", ForbidLeaving());
}

Routine SyncBattleLobbyWindow::ForbidLeaving() {
  const GameScreen::DismissGuard guard = App::ScreenManager()->ForbidDismiss(*this);
  co_await Seconds{1.5};  // Longer than the second until the next call.
}

void SyncBattleLobbyWindow::QuickEquiPressed(EquipCardItem& card) {
  QuickEquip::ShowPowerUpCards(card.slot);
}
