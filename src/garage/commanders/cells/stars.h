// Rows of stars, lit for those that a commander has and grey for the rest.
#pragma once

#include "ui/widget.h"

class CommanderCustomStar final : public ui::Widget {
 public:
  void SetUp(bool lit);

 private:
  Ref<Image> _light;
  FIELDS(_light)
};

class StarListItem final : public ui::Widget {
 public:
  void SetupStarInfo(int current, int maximum);
  void SetupStarInfo(int count) { SetupStarInfo(count, count); }
  // Has the last lit star drop into its place.
  void StampLastStar();

 private:
  int _lit = 0;
  std::vector<Ref<CommanderCustomStar>> _stars;

  Template<CommanderCustomStar> _star;
  FIELDS(_star)
};
