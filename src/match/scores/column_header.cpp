/*
 * Sets the tint and the visible titles above the rows; ShowMode takes them from the session, while
 * ShowColumns and SetTint let a caller choose them directly.
 */
#include "match/scores/column_header.h"

#include "battle/session/tank_network_manager.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(ColumnHeader);

void ColumnHeader::ShowMode() {
  // Team battles get the blue tint and all others the brown one.
  SetTint(Session().IsTeams() ? _TeamColor : _PersonalColor);
  const TankNetworkManager& session = Session();
  const bool inPoints = session.IsIntegralWarMode();
  ShowColumns(session.CountsScores(), inPoints);
}

void ColumnHeader::ShowColumns(bool score, bool points) {
  _scoreTopObj->SetActive(score);
  _integralTopObj->SetActive(points);
}

void ColumnHeader::SetTint(Color color) { _columsNames->SetColor(color); }
