/*
 * Draws one war as a row of the history: names, badges, scores, a bar for the balance, the outcome
 * and the dates. Show picks the variant; the one for a running war first fills the row like an
 * ended one and then replaces the outcome.
 */
#include "social/clans/war/history/clan_war_cell_view.h"

#include "core/text/format.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_manager.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/war/clan_war_bar.h"
#include "social/clans/war/war_facts.h"

REGISTER_COMPONENT(ClanWarCellView);

void ClanWarCellView::Show(const ClanWarResult& result) {
  // A result marked valid is treated as the war still running, any other as ended.
  result.valid ? SetupCurrent(result) : Setup(result);
}

void ClanWarCellView::Setup(const ClanWarResult& result) {
  const ClanWarScore score(result);
  const bool isDraw = score.own == score.other;
  _opponentName->SetText(ToUpper(result.opponentName));
  _clanName->SetText(result.clanName);
  ClanBadge::ShowIn(*_clanBadge, OwnBadge(result));
  ClanBadge::ShowIn(*_opponentBadge, OpponentBadge(result));
  // Scores of 30 and 10 fill the bar to 0.75. At 0 to 0 the bar stands in the middle, which also
  // avoids dividing by zero; the casts prevent an integer division.
  _bar->UpdateStatusBar(score.own + score.other == 0
                            ? 0.5f
                            : static_cast<float>(score.own) /
                                  static_cast<float>(score.own + score.other));
  _inWar->SetActive(false);
  _victory->SetActive(score.Won());
  _defeat->SetActive(score.Lost());
  _draw->SetActive(isDraw);
  _titleBackground->SetColor(isDraw ? _drawColor : score.Won() ? _wonColor : _DefeatedColor);
  _clanScore->SetText(Format("{0:N0}", score.own));
  _opponentScore->SetText(Format("{0:N0}", score.other));
  ShowDate(result);
}

void ClanWarCellView::SetupCurrent(const ClanWarResult& result) {
  // Must come first: Setup hides _inWar and sets outcome marks and title colour, which the lines
  // below override.
  Setup(result);
  for (const auto& outcome : {_victory, _defeat, _draw}) outcome->SetActive(false);
  _inWar->SetActive(true);
  _titleBackground->SetColor(_currentColor);
}

void ClanWarCellView::ShowDate(const ClanWarResult& result) {
  // A missing or default end date hides the label. Otherwise a missing start counts as one day
  // before the end, so a war ending Thursday 00:00 local time shows Wednesday on both sides.
  const bool isKnown = result.endDate && *result.endDate != DateTime();
  _date->SetActive(isKnown);
  if (!isKnown) return;
  const std::string& language = LocalizationManager::CurrentLanguage();
  const bool monthFirst = language == "en" || language == "zh-CN" || language == "zh-TW";
  const auto text = [monthFirst](DateTime date) {
    return date.ToLocal().Format(monthFirst ? "MM/dd" : "dd/MM");
  };
  // A war that ends at midnight does not reach into the next day.
  _date->SetText(fmt::format("{} - {}",
                             text(result.startDate.value_or(result.endDate->AddDays(-1))),
                             text(result.endDate->AddSeconds(-1))));
}
