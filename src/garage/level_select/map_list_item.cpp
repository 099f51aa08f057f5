/*
 * Fills the cells for maps and playing modes and reports taps on them. A LevelListItem keeps its
 * play data and passes that data's map on to the MapListItem inside it, which draws name, picture
 * and lock. Setup has to come first, since selecting or tapping a LevelListItem without data does
 * nothing.
 */
#include "garage/level_select/map_list_item.h"

#include "app/session.h"
#include "data/modes/play_data.h"
#include "data/progress/player_level_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MapListItem);
REGISTER_COMPONENT(LevelListItem);

void MapListItem::Setup(Def<MapSceneData> map) {
  _mapData = std::move(map);
  _title->SetText(ToUpper(_mapData->Name()));
  _thumb->SetSprite(_mapData->Thumbnail());
  // A cell that is filled again starts unselected, with the grey picture.
  SetSelected(false);
  // Looks at the player's own level even in a party, unlike CheckLevelUnlocked.
  _lock->SetActive(!App::UserProfile().IsPlayerLevelUnlocked(_mapData.get()));
  if (_lock->ActiveSelf()) _lockedLvl->SetText(_mapData->UnlockedLevel()->Title());
}

void MapListItem::SetSelected(bool selected) {
  _select->SetActive(selected);
  _thumb->SetMaterial(selected ? Asset<Material>() : ui::Theme::Grey());
}

bool LevelListItem::CheckLevelUnlocked(const ILevelUnlockable& unlockable) {
  const User::LocalProfile& player = App::UserProfile();
  return player.HasParty() ? player.IsPartyLevelUnlocked(&unlockable)
                           : player.IsPlayerLevelUnlocked(&unlockable);
}

void LevelListItem::Wire(Wiring& w) { w.OwnClick(&LevelListItem::OnSelected); }

void LevelListItem::Setup(Def<::PlayData> play) {
  _playData = std::move(play);
  _map->Setup(_playData->MapSceneData());
}

void LevelListItem::Selected(bool selected) {
  if (_playData) _map->SetSelected(selected);
}

void LevelListItem::OnSelected() {
  if (!_playData) return;
  // Someone who is a member of a party raises the other event, so listeners can respond without
  // the selection changing.
  App::UserProfile().IsMemberOfParty() ? _partyMemberChangingMap.Raise()
                                       : EventItemSelected.Raise(*this);
}
