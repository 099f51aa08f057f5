#pragma once

#include "battle/modes/flag_controller.h"
#include "engine/base/pending.h"

// The two flags of a match, and the rules by which they are taken, lost and brought home.
class CaptureTheFlagController final : public Component {
 public:
  const Ref<FlagController>& FlagA() const { return _flagA; }
  const Ref<FlagController>& FlagB() const { return _flagB; }

 private:
  void OnPhysics() override { Pending("capture the flag"); }

  Ref<FlagController> _flagA, _flagB;
  FIELDS(_flagA, _flagB)
};
