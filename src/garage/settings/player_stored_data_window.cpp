/*
 * Cuts a text at its line breaks and shows each piece as one row of a list, which is bound to its
 * cell when the window is assembled.
 */
#include "garage/settings/player_stored_data_window.h"

#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(StoredDataLine);
REGISTER_COMPONENT(PlayerStoredDataWindow);

void StoredDataLine::Setup(const std::string& line) { _line->SetText(line); }

void PlayerStoredDataWindow::OnAssembled() {
  Window::OnAssembled();
  _lines.Bind(_list, _cell, &StoredDataLine::Setup);
  // Every row has the same height, whatever its text.
  _lines.sizeOf = [](const std::string&) { return 22.f; };
}

void PlayerStoredDataWindow::Setup(std::string_view content) {
  const auto lines = Split(content, '\n');
  _lines.SetRowsFromStart({lines.begin(), lines.end()});
}
