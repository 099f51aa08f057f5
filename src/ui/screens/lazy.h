// The screen manager's entries. Each is built at its first use, and needs only a declared class:
//   Lazy<::StoreWindow> StoreWindow{this, "StoreWindow"};
//   LazyScreen Store{this, "Store", {&StoreWindow}, LazyScreen::kFullScreen};
#pragma once

#include <string>
#include <vector>

#include "engine/base/type_name.h"
#include "ui/screens/ui_screen.h"

namespace GameScreen {

class AnyLazy {
 public:
  AnyLazy(const AnyLazy&) = delete;

  const std::string& Name() const { return _name; }
  const std::string& ClassName() const { return _className; }

  // Passing an entry on builds it; asking and comparing do not.
  operator AnyRef() const { return &Resolve(); }
  bool IsBuilt() const { return bool(_built); }
  friend bool operator==(const AnyLazy& entry, const AnyRef& other) {
    return other && entry._built == other;
  }

 protected:
  AnyLazy(ScreenManager* owner, std::string name, const std::string& className);
  ~AnyLazy() = default;

  Component& Resolve() const;
  // Sets `_built` before anything can ask for the entry again.
  virtual void Build() const;

  ScreenManager& _owner;
  mutable Ref<Component> _built;

 private:
  std::string _name;
  const std::string& _className;
};

// A window, or any other component that the template builder can make.
template <class T>
class Lazy : public AnyLazy {
 public:
  Lazy(ScreenManager* owner, std::string name) : AnyLazy(owner, std::move(name), TypeName<T>()) {}

  T* Get() const { return static_cast<T*>(&Resolve()); }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  // For questions that a window which was never used need not be built for.
  T* IfBuilt() const { return static_cast<T*>(_built.Get()); }
};

class LazyScreen final : public Lazy<UIScreen> {
 public:
  enum Flags { kFullScreen = 1, kNoEscape = 2 };

  LazyScreen(ScreenManager* owner, std::string name, std::vector<const AnyLazy*> windows = {},
             int flags = 0)
      : Lazy(owner, std::move(name)), _windows(std::move(windows)), _flags(flags) {}

  // For a screen that was declared without its windows; before its first use.
  void Define(std::vector<const AnyLazy*> windows, int flags = 0) {
    _windows = std::move(windows);
    _flags = flags;
  }

 private:
  void Build() const override;

  std::vector<const AnyLazy*> _windows;
  int _flags;
};

}  // namespace GameScreen
