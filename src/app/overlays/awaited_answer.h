#pragma once

#include "ui/widget.h"

// A small sign that the menus wait for an answer of the server, when it takes longer than usual. It
// holds nothing back.
class AwaitedAnswer final : public ui::Widget {
 private:
  void OnStart() override { Start(Watch()); }
  Routine Watch();

  Ref<SceneObject> _sign;
  FIELDS(_sign)
};
