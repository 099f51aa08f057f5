/*
 * Shows the clan part of a profile, or the panel for a player without a clan. The player's title
 * is worked out from the clan record. Own and other profiles differ in where the clan's level
 * comes from and in whether its type is shown.
 */
#include "app/catalogue.h"
#include "app/services.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/profiles/profile_parts.h"
#include "ui/kit/labels.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ProfileClan);

void ProfileClan::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(); });
}

void ProfileClan::AllowTaps(bool allowed) { GetComponent<Button>()->SetEnabled(allowed); }

// Starts from level 0, which stands for no clan and also for a player whom a filled member list
// doesn't contain. Ownership is checked first and outranks the level in that list.
std::string ProfileClan::TitleOf(const User::Profile& profile) {
  int level = 0;
  if (profile.HasClan()) {
    const PlayerClan& clan = *profile.PlayerClan()->Clan;
    const auto member =
        std::ranges::find(clan.members, profile.PublicId(), &PlayerClanMember::publicId);
    if (clan.ownerPublicID == profile.PublicId())
      level = PlayerClanData::kOwnerLevel;
    else if (clan.members.empty())
      level = clan.levelInClan != 0 ? clan.levelInClan : PlayerClanData::kOwnerLevel;
    else if (member != clan.members.end())
      level = member->level;
  }
  return App::CommonLocalizedTexts().ClanMembershipsKeys.Get(level);
}

void ProfileClan::Show(const User::Profile& profile, bool isOwn) {
  // Taps are off by default. A page that wants them calls AllowTaps() after this.
  AllowTaps(false);
  _clanPanel->SetActive(profile.HasClan());
  _noClanPanel->SetActive(!profile.HasClan());
  // The clan record is read without a check from here on, so a profile without a clan must leave
  // first.
  if (!profile.HasClan()) return;
  const PlayerClan& clan = *profile.PlayerClan()->Clan;
  _clanName->SetText(clan.name);
  _clanWindowMembersCount->SetText(
      fmt::format("{}/{}", clan.membershipCount, App::Clan().MaxMembers()));
  // Others' profiles don't tell who may join their clan.
  _clanWindowType->SetText(
      isOwn ? App::CommonLocalizedTexts().ClanTypesKeys.Get(App::Clan().GetType(clan.clanType))
            : "");
  _levelInClan->SetText(TitleOf(profile));

  // A clan without badge data gets a default badge chosen by its id.
  _clanBadge->Setup(clan.badgeInfo ? *clan.badgeInfo : DefaultClanBadge(clan.publicId));
  ui::ShowOrHide(*_clanLevelIcon,
                 App::Clan().GetLevelIcon(isOwn ? clan.level : profile.ClanLevel()));
}
