/*
 * Pairs a fragment definition with a count; both are set in the constructor, which takes the count
 * without a range check.
 */
#pragma once

#include "core/definitions/def.h"

class CommanderFragmentData;

// So many fragments of one commander.
class CommanderFragmentInt {
 public:
  CommanderFragmentInt(Def<CommanderFragmentData> fragment, int count)
      : _fragment(std::move(fragment)), _count(count) {}

  const Def<CommanderFragmentData>& FragmentData() const { return _fragment; }
  int Count() const { return _count; }

 private:
  Def<CommanderFragmentData> _fragment;
  int _count;
};
