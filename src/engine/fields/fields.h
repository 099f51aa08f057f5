// One line, the last of its class, tells the program the class's fields:
//
//   struct Price {
//     std::optional<int> hard, soft;
//     FIELDS(hard, soft)
//   };
//
// The names are the stored names; a trailing underscore is dropped, for names like `default_`. The
// line costs nothing until a .cpp reads, writes or registers the type (see type.h and mapping.h).
// Fields must not stand in a virtual base.
#pragma once

#define FIELDS(...)                   \
 public:                              \
  template <class Visit>              \
  void Fields(Visit&& visit) {        \
    visit(#__VA_ARGS__, __VA_ARGS__); \
  }

#define FIELDS_AND(Base, ...)         \
 public:                              \
  template <class Visit>              \
  void Fields(Visit&& visit) {        \
    Base::Fields(visit);              \
    visit(#__VA_ARGS__, __VA_ARGS__); \
  }
