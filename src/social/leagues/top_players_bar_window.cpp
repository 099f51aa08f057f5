/*
 * Runs a banner that shows the leading rows of four rankings in turn. Loading fills one board for
 * each ranking, and separately a timer in the frame update moves on to the next board that is
 * full. A followed profile empties the boards and restarts the rotation, and a finished server
 * sync loads them again while the banner is visible. A tap opens the tab that belongs to the
 * ranking on display.
 */
#include "social/leagues/top_players_bar_window.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/ranks/rank_ladder.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TopPlayerBarItem);
REGISTER_COMPONENT(TopPlayersBarWindow);

namespace {

using Bars = TopPlayersBarWindow::Bars;

// The order of the rotation, which differs from the order of the enum. `None` is absent on purpose
// of the search in `ChangeCurrentBar`, where not being found means starting with the first.
constexpr std::array kRotation{Bars::TopPlayers, Bars::TopPlayersLocale, Bars::TournamentPlayers,
                               Bars::Clans};

}  // namespace

void TopPlayerBarItem::Init(const PlayerLeaderboardInfo& info) {
  _place->SetText(info.position.value_or(""));
  _picture->SetSprite(info.rank ? info.rank->Sprite() : Asset<Sprite>());
  _picture->SetColor(Color::White());
  // A clan's badge goes into the same picture as a player's rank, so it has to follow the sprite
  // and colour set above, which would otherwise replace it.
  if (info.badge) ClanBadge::ShowIn(*_picture, info.badge);
  _rankEffect->SetActive(RankLadder::Glows(info.rank));
  ui::ShowOrHide(*_flagSprite, info.flag ? info.flag->Sprite() : Asset<Sprite>());
  const auto vip = info.vipinfor.value_or(HandlerResponses::VipInfo());
  _vipContent->SetActive(vip.isVip);
  _vipLevel->SetText(std::to_string(vip.vipLevel));
  _userName->Setup(Utils::EscapeTags(info.name.value_or("")), false);  // No crown beside the name.
  _userName->IsVip(vip.isVip, Color::Rgb(0x78CF89));
}

void TopPlayersBarWindow::Wire(Wiring& w) {
  w.Click(_openButton, &TopPlayersBarWindow::OpenRanking);
  w.StartsHidden(_panel);
}

// The limit itself still hides the banner: with 6 battles it is off, with 7 it is on.
bool TopPlayersBarWindow::Enabled() { return App::UserProfile().Stats().Battles > kBattlesToHide; }

LeaderboardTabs TopPlayersBarWindow::TabOf(Bars bar) {
  switch (bar) {
    case Bars::TournamentPlayers:
      return LeaderboardTabs::Weekly;
    case Bars::Clans:
      return LeaderboardTabs::BestLegions;
    case Bars::TopPlayersLocale:
      return LeaderboardTabs::BestPlayersByLocale;
    // `None` ends here too, so a tap before any ranking was chosen would lead to the best players.
    default:
      return LeaderboardTabs::BestPlayers;
  }
}

void TopPlayersBarWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.FlagChanged.Bind(this, [this] {
      // The country's ranking depends on the flag. Its rows are dropped at once, so that the old
      // country is not shown again while the new rows load; the other boards stay valid. A hidden
      // banner loads them at its next `Show`.
      Board(Bars::TopPlayersLocale).rows.clear();
      if (ActiveInHierarchy()) LoadOne(Bars::TopPlayersLocale);
    });
    InitBar();
  });
  App::ServerSyncDone().Bind(this, [this] {
    if (ActiveInHierarchy()) LoadBar();
  });
}

void TopPlayersBarWindow::Show() {
  Window::Show();
  // While a sync is pending, loading is left to the handler bound in `OnCreated`, which runs when
  // the sync is done.
  if (!App::AwaitsServerSync()) LoadBar();
}

void TopPlayersBarWindow::InitBar() {
  _panel->SetActive(false);
  for (Leaderboard& board : _boards) board.rows.clear();
  _currentBar = Bars::None;
  // The timer starts full, so the first frame already looks for a ranking instead of waiting a
  // whole interval.
  _timer = _swapInterval;
}

void TopPlayersBarWindow::LoadBar() {
  if (!Enabled() || App::Shield()) return;
  for (const Bars bar : kRotation) LoadOne(bar);
}

void TopPlayersBarWindow::LoadOne(Bars bar) {
  // Checked here as well as in `LoadBar`, because a change of flag calls this directly.
  if (!Enabled() || App::Shield()) return;
  // Asks for just as many rows as the banner has, which is the number that `ChangeCurrentBar`
  // requires.
  Leaderboard::LoadTop(*this, TabOf(bar), Board(bar), static_cast<int>(_rows.size()));
}

void TopPlayersBarWindow::OnFrame() {
  if (!Enabled()) return;
  _timer += Time::DeltaTime();
  if (_timer >= _swapInterval) ChangeCurrentBar();
}

// The next ranking that has all its three places. Without any, it looks again in the next frame.
void TopPlayersBarWindow::ChangeCurrentBar() {
  // From Clans, at index 3, the start is 4, which the modulo below turns into 0. The current
  // ranking is tried last, so if it is the only full one, it is shown again with fresh rows.
  const size_t current = std::ranges::find(kRotation, _currentBar) - kRotation.begin();
  const size_t start = current == kRotation.size() ? 0 : current + 1;
  for (size_t step = 0; step < kRotation.size() && !App::Shield(); ++step) {
    const Bars bar = kRotation[(start + step) % kRotation.size()];
    const std::vector<PlayerLeaderboardInfo>& rows = Board(bar).rows;
    // A short board is passed over, which also keeps the index into `rows` below within bounds.
    if (rows.size() < _rows.size()) continue;
    // Only a ranking that is shown resets the timer; otherwise it stays full and each frame tries
    // again.
    _timer = 0;
    _currentBar = bar;
    for (size_t i = 0; i < _rows.size(); ++i) _rows[i]->Init(rows[i]);
    // Indexed by the value of the enum, not by the rotation, so a change to the order of `Bars`
    // has to be repeated here.
    static constexpr std::pair<const char*, const char*> kLooks[] = {
        {"topBar.none", "podium"},
        {"topPlayers.world", "globe"},
        {"topPlayers.week", "medal"},
        {"topPlayers.clans", "clan"},
        {"topPlayers.country", "flag"}};
    const auto& [title, icon] = kLooks[static_cast<size_t>(bar)];
    _title->SetText(LocalizationKey(title).GetLocalized());
    const Def<FlagData>& flag = App::UserProfile().CountryFlag();
    // The player's own flag takes the place of the icon, but only if the profile has one.
    const bool isCountry = bar == Bars::TopPlayersLocale && flag;
    _playerLocaleFlag->SetActive(isCountry);
    if (isCountry) _playerLocaleFlag->SetSprite(flag->Sprite());
    _icon->SetActive(!isCountry);
    _icon->SetSprite(ui::Theme::Icon(icon));
    return _panel->SetActive(true);
  }
  // `_currentBar` is kept, so the next search goes on from the same point.
  _panel->SetActive(false);
}

void TopPlayersBarWindow::OpenRanking() {
  App::ShowLeaderboard(TabOf(_currentBar));
  ui::Sounds().PlayPopUpOpen();
}
