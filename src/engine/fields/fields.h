// `FIELDS` lists a class's fields for reading, writing and copying. It is the class's last line:
//
//   struct Price {
//     std::optional<int> hard, soft;
//     FIELDS(hard, soft)
//   };
//
// The names are the stored names; a trailing underscore is dropped, for names like `default_`. The
// line costs nothing until a .cpp reads, writes or registers the type (see type.h and mapping.h).
// Fields of a virtual base class are not supported.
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
