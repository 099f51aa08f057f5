/*
 * Fills the medal part of a profile: three badges for kinds of competition and a shelf of single
 * medals. `ProfileMedals::Show` rebuilds the shelf, decides which badges take taps, and then lets
 * one method per badge pick two medals, the one won and the one that stands in as a shadow.
 * `ProfileBadge` just draws what it is handed. Taps travel the other way, from
 * `ProfileBadge::Tapped` to the events of `ProfileMedals`.
 */
#include "app/catalogue.h"
#include "app/session.h"
#include "data/competitions/position_rewards.h"
#include "data/competitions/tournament_data.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/profiles/medal_views.h"
#include "social/profiles/profile_parts.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ProfileBadge);
REGISTER_COMPONENT(ProfileMedals);

namespace {

// Medals are matched by id and not by pointer. A null medal counts as not held, so callers can
// pass a competition's medal unchecked.
bool Holds(const User::Profile& profile, const Def<MedalData>& medal) {
  return medal && std::ranges::count(profile.Medals(), medal->UniqueId(), &MedalData::UniqueId) > 0;
}

}  // namespace

void ProfileBadge::Show(const MedalData* medal, const MedalData* missing, std::string caption) {
  const MedalData* shown = medal ? medal : missing;
  // With neither medal there is no image and no glow, and the caption stands alone.
  _badge->SetActive(shown != nullptr);
  if (shown) _badge->SetSprite(shown->Sprite());
  _badge->SetColor(medal ? Color::White() : Color::White().WithAlpha(0.3f));
  _glow->SetActive(medal != nullptr);
  _caption->SetText(std::move(caption));
  _caption->SetColor(medal ? ui::Theme::kGold : ui::Theme::kFaint);
}

void ProfileBadge::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(); });
}

void ProfileBadge::AllowTaps(bool allowed) { GetComponent<Button>()->SetEnabled(allowed); }

void ProfileMedals::Wire(Wiring& w) {
  w.On(_challenge->Tapped, [this] { ChallengeTapped.Raise(); });
  w.On(_championship->Tapped, [this] { ChampionshipTapped.Raise(); });
}

void ProfileMedals::Show(const User::Profile& profile) {
  for (const Ref<MedalItem>& item : _medalList) {
    if (item) item->Object().Destroy();
  }
  // The items were destroyed above, so their references must go too before the shelf is filled
  // again.
  _medalList.clear();
  const bool isOwn = profile.PublicId() == App::UserProfile().PublicId();
  _challenge->AllowTaps(isOwn);
  _championship->AllowTaps(isOwn);
  _tournament->AllowTaps(false);
  // On the player's own profile the list stays empty, which hides the shelf below.
  if (!isOwn) {
    for (const Def<MedalData>& medal : profile.Medals()) {
      const Ref<MedalItem> item = &Instantiate(*_medalTemplate, _medalsContent.Get());
      item->Setup(medal->Sprite());
      item->SetActive(true);
      _medalList.push_back(item);
    }
  }
  _medalShelf->SetActive(!_medalList.empty());
  ShowChallenge(profile);
  ShowChampionship(profile);
  ShowTournament(profile);
}

void ProfileMedals::ShowChallenge(const User::Profile& profile) {
  const TournamentData* highest = nullptr;
  const TournamentData* first = nullptr;
  for (const Def<TournamentData>& tournament : App::Tournaments()) {
    if (!first && tournament->Medal()) first = tournament.get();
    // The highest tier held wins, whatever the order of the list: of tiers 2, 5 and 3 it keeps 5.
    // A tier must exceed 0 to count, and of two equal tiers the earlier one stays.
    if (Holds(profile, tournament->Medal()) && tournament->Tier() > (highest ? highest->Tier() : 0))
      highest = tournament.get();
  }
  _challenge->Show(highest ? highest->Medal().get() : nullptr,
                   first ? first->Medal().get() : nullptr,
                   highest ? _tierKey.GetLocalized(highest->Tier()) : _noneKey.GetLocalized());
}

void ProfileMedals::ShowChampionship(const User::Profile& profile) {
  const auto& medals = App::ChampionshipMedals();
  const auto& won = profile.ChampionshipMedal();
  const Def<ChampionshipMedalData> medal = medals.Get(won.medalId);
  _championship->Show(medal.get(), medals.Count() > 0 ? medals[0].get() : nullptr,
                      medal ? _tierKey.GetLocalized(won.tier) : _noneKey.GetLocalized());
}

void ProfileMedals::ShowTournament(const User::Profile& profile) {
  const MedalData* won = nullptr;
  const MedalData* first = nullptr;
  for (const Def<TournamentRewardData>& reward : App::TournamentRewards()) {
    if (!first) first = reward->Medal().get();
    // Here the first reward whose medal is held wins, so the order of the list decides.
    if (!won && Holds(profile, reward->Medal())) won = reward->Medal().get();
  }
  _tournament->Show(won, first, won ? won->Title() : _noneKey.GetLocalized());
}
