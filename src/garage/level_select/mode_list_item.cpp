/*
 * Draws the card of one playing mode and answers the taps on it. Setup stores the mode and fills
 * in picture, facts, lock and rewards, then calls ShowBonus, which reads the stored mode again.
 * The buttons are bound once in Wire and look at the stored mode only when pressed, so the same
 * card can be set up again for another mode. A tap on the card itself is raised as an event, and
 * the other buttons open popups or windows.
 */
#include "garage/level_select/mode_list_item.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/integral_war/integral_war_manager.h"
#include "garage/modes/mode_rule_popup.h"
#include "garage/modes/mode_select_window.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/troop/battle_tank_rules.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ModeListItem);

namespace {

// Shared by both kinds of reward tip, so they open with the same order.
constexpr int kTipOrder = 10;

// The entry can be null, so callers test it before they use its picture or rules.
ModeEntryPtr EntryOf(const PlayingMode& mode) {
  return ui::Get<ModeSelectWindow>()->GetModeItemData(mode.ModeData);
}

}  // namespace

void ModeListItem::Wire(Wiring& w) {
  w.Control("Select", &ModeListItem::ModeSelected);
  w.Control("Rules", [this] { OnClick(false); });
  w.Control("RewardRules", [this] { OnClick(true); });
  w.Control("BonusRules", &ModeListItem::ShowTankRewardMultiplier);
  // Pairs each reward icon with the type its tip explains. The handler captures both by value
  // because the loop's pairs are gone by the time of a click.
  for (const auto& [target, type] :
       {std::pair(_targetSoft, ItemType::SoftCurrency), std::pair(_targetScore, ItemType::Integral),
        std::pair(_targetTechPublic, ItemType::Technology_Public),
        std::pair(_targetTechLocal, ItemType::Technology_Private)})
    w.Click(target, [target, type] {
      RewardItemTipsPopup::Get()->ShowItem(type, &RectOf(target), 0, kTipOrder);
    });
  w.Click(_targetIntegralToken, &ModeListItem::ClickShowTipsIntegralToken);
}

void ModeListItem::Setup(std::shared_ptr<::PlayingMode> playingMode) {
  _playingMode = std::move(playingMode);
  // A mode without its ModeData hides the card just as null does. The return that follows protects
  // everything below, which dereferences both.
  SetActive(_playingMode && _playingMode->ModeData);
  if (!ActiveSelf()) return;
  const ModeData& mode = *_playingMode->ModeData;
  const ModeEntryPtr entry = EntryOf(*_playingMode);
  const Def<PlayData>& play = _playingMode->PlayData;
  // The picture of a concrete map wins over the general scenery of the mode. With neither, the
  // previous sprite stays.
  if (play || entry) _scenery->SetSprite(play ? play->LargeThumbnail() : entry->Scenery);
  _emblem->SetSprite(mode.Thumbnail());
  _title->SetText(mode.Title());
  // The time is rounded to whole minutes: 400 seconds are 6.67 minutes and show as 7. The text
  // that has room for a map name is used only when a map is known.
  _facts->SetText(LocalizationKey(play ? "levelSelect.factsOnMap" : "levelSelect.facts")
                      .GetLocalized(mode.MaxPlayers(), RoundToInt(mode.BattleTimeSeconds() / 60.0),
                                    play ? play->Name() : ""));
  _modelIntroductionText->SetText(mode.Goal());
  _conquestModeTipsText->SetActive(mode.GameMode() == TankNetwork::GameMode::Conquest);
  _locked->SetActive(!_playingMode->Unlocked());
  // The unlock level is read only for a locked mode, so an open one does not need to have it.
  if (_locked->ActiveSelf()) {
    _lvlToUnlock->SetText(
        LocalizationKey("modes.unlocksAt").GetLocalized(mode.UnlockedLevel()->Level()));
  }

  const bool isPointsWar = mode.GameMode() == TankNetwork::GameMode::IntegralWar;
  // The ordinary reward item is hidden both in the points war, which shows its own tip content
  // instead, and in PVE battles, which show neither.
  _item->SetActive(!isPointsWar && mode.GameMode() != TankNetwork::GameMode::PVEBattle);
  integralWarTipContent->SetActive(isPointsWar);
  _freeCountText->SetText(
      LocalizationKey("levelSelect.freeBattles")
          .GetLocalized(App::IntegralWarManager().integralWarConfig.freeBattleNum));
  _getIntegralText->SetText(
      LocalizationKey("levelSelect.dropRate").GetLocalized(IntegralWarDropPercent()));
  ShowBonus();
}

// Only some modes pay more for a larger troop.
void ModeListItem::ShowBonus() {
  // The bonus counts only if the mode is in the list of the addition data. Without that data, or
  // for an unlisted mode, `bonus` stays empty and each part below takes its plain form.
  const auto& addition = App::UserProfileData().AdditionData();
  const bool troopCounts =
      addition && std::ranges::count(addition->tankModeIdFiler, _playingMode->ModeData) > 0;
  const std::optional<float> bonus =
      troopCounts ? BattleTankRules::BonusFor(App::UserProfile().EquippedTankCount())
                  : std::nullopt;
  // A bonus of 1.5 gives "X1.5" followed by the translated text.
  const std::string line =
      bonus ? Format("X{0} {1}", *bonus, LocalizationKey("levelSelect.bonusLine").GetLocalized())
            : "";
  // The same line appears in two places of the card, so both are shown, hidden and filled
  // together.
  for (const auto& [part, label] :
       {std::pair(_battleBounsObj, _battleBouns), std::pair(_battle2BounsObj, _battle2Bouns)}) {
    part->SetActive(bonus.has_value());
    label->SetText(line);
  }
  // Unlike the two parts above, this label is never hidden here: without a bonus it says so, in
  // the plain colours.
  _battleRewardMultiplier->SetText(bonus ? LocalizationKey("levelSelect.bonus").GetLocalized(*bonus)
                                         : LocalizationKey("levelSelect.noBonus").GetLocalized());
  _battleRewardMultiplier->SetColor(bonus ? ui::Theme::kGold : ui::Theme::kText);
  constexpr Color kBonusGround{0.4f, 0.29f, 0.06f, 0.85f}, kPlainGround{0.05f, 0.07f, 0.1f, 0.7f};
  _battleRewardMultiplierBg->SetColor(bonus ? kBonusGround : kPlainGround);
}

void ModeListItem::SetSelected(bool selected) {
  // Changes only the alpha, so the mark and the title keep the colours they have. The mark turns
  // fully transparent rather than inactive, and the title drops to 70 percent.
  _selected->SetColor(_selected->GetColor().WithAlpha(selected ? 1 : 0));
  _title->SetColor(_title->GetColor().WithAlpha(selected ? 1 : 0.7f));
}

void ModeListItem::ModeSelected() {
  ui::Sounds().PlayBottomBarButtons();
  // Until the player has fought a first battle, the tap only makes its sound and the event is not
  // raised.
  if (App::UserProfile().Stats().Battles >= 1) EventItemSelected.Raise(*this);
}

void ModeListItem::OnClick(bool ownList) {
  // The rules of the rewards are the same for each mode, so this branch comes before the null
  // check and works without a mode.
  if (ownList) {
    return ModeRulePopup::Open({"levelSelect.rewards.help1", "levelSelect.rewards.help2"},
                               LocalizationKey("levelSelect.rewards").GetLocalized());
  }
  if (!_playingMode) return;
  const Def<ModeData>& mode = _playingMode->ModeData;
  const ModeEntryPtr entry = EntryOf(*_playingMode);
  // Rules from the selection window's entry take precedence over those of the mode data. The title
  // comes from the mode in either case.
  ModeRulePopup::Open(entry ? entry->Rules(false) : mode->RuleDescriptions(false), mode->Title(),
                      mode);
}

void ModeListItem::ShowTankRewardMultiplier() {
  App::ScreenManager()->AppendWindow(ui::Get<BattleTankRules>());
}

void ModeListItem::ClickShowTipsIntegralToken() {
  const Def<TokenData> token = App::TankTokenDatas().Get(IntegralTokenData::kWarPoints);
  // Covers a token that is absent from the catalogue as well as one of another kind: no tip opens.
  if (!token.As<IntegralTokenData>()) return;
  RewardItemTipsPopup::Get()->ShowItem(RewardItemData(token, ItemType::IntegralToken, 1),
                                       &RectOf(_targetIntegralToken), 0, kTipOrder);
}
