#pragma once

namespace engine {

// Lets any thread end another's `poll`: the descriptor can be read from `Wake` until `Clear`.
class Waker {
 public:
  Waker();
  Waker(const Waker&) = delete;
  ~Waker();

  int Descriptor() const { return _descriptor; }
  void Wake() const;
  void Clear() const;

 private:
  int _descriptor;
};

// A write to a peer that has gone then fails instead of ending the process.
void IgnoreBrokenPipesOnThisThread();

}  // namespace engine
