#pragma once

#include <string>
#include <string_view>

#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class StoredDataLine final : public ui::Cell {
 public:
  void Setup(const std::string& line);

 private:
  Ref<Text> _line;
  FIELDS_AND(ListCell, _line)
};

// Shows what the server has stored about the player. That can be thousands of lines, so each is a
// cell of a list.
class PlayerStoredDataWindow final : public GameScreen::Window {
 public:
  void Setup(std::string_view content);
  const std::vector<std::string>& Lines() const { return _lines.Rows(); }

 private:
  void OnAssembled() override;

  ui::BoundList<std::string> _lines;

  Ref<ListView> _list;
  Template<StoredDataLine> _cell;
  FIELDS_AND(GameScreen::Window, _list, _cell)
};
