#pragma once

#include <memory>

class CommanderFragmentData;

// So many fragments of one commander.
class CommanderFragmentInt {
 public:
  CommanderFragmentInt(std::shared_ptr<CommanderFragmentData> fragment, int count)
      : _fragment(std::move(fragment)), _count(count) {}

  const std::shared_ptr<CommanderFragmentData>& FragmentData() const { return _fragment; }
  int Count() const { return _count; }

 private:
  std::shared_ptr<CommanderFragmentData> _fragment;
  int _count;
};
