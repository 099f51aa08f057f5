/*
 * Fills the parts that scoreboard rows have in common with the values that a derived row hands
 * over. Nothing is reset between two fills, so a caller must overwrite each part that may have
 * changed or go through SetEmpty. Order matters in places: ShowInsignia stores the rank number
 * that ShowHighRank compares, and ShowClan measures the name that is set at that moment. Kills and
 * deaths are not stored as numbers but read back from their labels.
 */
#include "match/scores/player_row.h"

#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/layout/layout.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/text/text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace {

struct GradientEffectColor {
  Color top, bottom;
};
constexpr GradientEffectColor kPodium[] = {{Color::Rgb(0xFFF3B0), Color::Rgb(0xF5A81C)},
                                           {Color::Rgb(0xFFFFFF), Color::Rgb(0x9FB2C6)},
                                           {Color::Rgb(0xFFD2A6), Color::Rgb(0xC9742F)}};

// Guards the index into kPodium: places 1 to 3 become entries 0 to 2, while 0, which an empty row
// uses, stays outside.
bool IsOnPodium(int rank) { return rank >= 1 && rank <= 3; }

}  // namespace

void PlayerRow::Wire(Wiring& w) {
  w.Needs<Animator>();
  w.StartsHidden(_top3Bg, _rankEffect, _revenge, _integralIcon, _bountyDoubleIcon, _vipContent);
}

Text& PlayerRow::RankText() const { return *_rank; }
Text& PlayerRow::ScoreText() const { return *_score; }
UserName& PlayerRow::UserName() const { return *_userName; }

void PlayerRow::SetVipinfor(bool isVip, int vipLevel) {
  _vipContent->SetActive(isVip);
  _vipLevel->SetText(std::to_string(vipLevel));
}

void PlayerRow::SetBountyDoubleKillsIcon(bool isShow) { _bountyDoubleIcon->SetActive(isShow); }

void PlayerRow::SetTextColor(Color color) {
  for (const Ref<Text>& text : {_rank, _score, _kills, _deaths}) text->SetColor(color);
  _userName->SetNameColor(color);
}

void PlayerRow::SetEmpty() {
  for (const Ref<Image>& image : {_teamSideBar, _flag, _rankImage, _rankEffect, _revenge, _top3Bg,
                                  _integralIcon, _bountyDoubleIcon})
    image->SetActive(false);
  for (const Ref<Text>& text : {_rank, _score, _kills, _deaths})
    text->SetText(std::string(kEmptySign));
  _userName->Setup(std::string(kEmptySign), false);
  _rankNumber = 0;
  ShowClan("");
  ShowPlaceColors(0);
  SetVipinfor(false, 1);
  // White also undoes the yellow name that ShowHighRank may have left.
  SetTextColor(Color::White());
}

void PlayerRow::Enter() {
  // WaitForEntrance switches this child off, so it must be on again for the animation to be seen.
  Object().Child(0).SetActive(true);
  GetComponent<Animator>()->Play("Enter");
}

void PlayerRow::Leave() { GetComponent<Animator>()->SetTrigger("Close"); }

void PlayerRow::ShowInsignia(const Def<FlagData>& flag, const Def<RankData>& rank) {
  _flag->SetActive(static_cast<bool>(flag));
  if (flag) _flag->SetSprite(flag->Sprite());
  _rankImage->SetActive(static_cast<bool>(rank));
  if (rank) _rankImage->SetSprite(rank->Sprite());
  // The level number is shifted by one, so level 4 is stored as 5 and 0 is left to mean that there
  // is no rank.
  _rankNumber = rank ? rank->LevelNumber() + 1 : 0;
}

void PlayerRow::ShowNumbers(int score, int kills, int deaths) {
  _score->SetText(std::to_string(score));
  _kills->SetText(std::to_string(kills));
  _deaths->SetText(std::to_string(deaths));
}

// A dash doesn't parse as a number, so an empty row falls back to 0.
int PlayerRow::Kills() const { return ParseNumber<int>(_kills->GetText()).value_or(0); }
int PlayerRow::Deaths() const { return ParseNumber<int>(_deaths->GetText()).value_or(0); }

void PlayerRow::ShowClan(std::string text) {
  constexpr float kMostForName = 130;
  // The name is measured as it is now, so it has to be set before the clan.
  const float name = Measure(RectOf(_userName), Axis::Horizontal).preferred;
  // With a clan, the name reserves its preferred width up to 130: a name of 90 keeps 90, one of
  // 200 keeps 130. Without a clan nothing competes for the room, so nothing is reserved.
  _userName->Object().GetOrAddComponent<LayoutElement>().SetMinWidth(
      text.empty() ? 0 : std::min(name, kMostForName));
  _clanName->SetActive(!text.empty());
  _clanName->SetText(std::move(text));
}

void PlayerRow::ShowSideBar(Color color) {
  _teamSideBar->SetActive(true);
  _teamSideBar->SetColor(color);
}

bool PlayerRow::ShowHighRank(int from) {
  // A row without a rank has the number 0 and stays below any positive threshold.
  const bool high = _rankNumber >= from;
  _userName->SetNameColor(high ? Color::Rgb(0xFFFF58) : Color::White());
  _rankEffect->SetActive(high);
  return high;
}

void PlayerRow::ShowPlaceColors(int rank) {
  const GradientEffectColor colors = IsOnPodium(rank) ? kPodium[rank - 1] : GradientEffectColor();
  _rank->Object().GetOrAddComponent<GradientEffect>().SetColors(colors.top, colors.bottom);
}

bool PlayerRow::ShowTop3(int rank, bool isLocalPlayer, bool isRevenge) {
  _top3Bg->SetActive(IsOnPodium(rank));
  if (!IsOnPodium(rank)) return false;
  // The player's own row takes precedence over revenge, and both over the place's colour, which is
  // the lower tone of its gradient.
  const Color color = isLocalPlayer ? ui::Theme::kBlue
                      : isRevenge   ? ui::Theme::kRed
                                    : kPodium[rank - 1].bottom;
  _top3Bg->SetColor(color.WithAlpha(0.4f));
  return true;
}
