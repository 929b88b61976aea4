#pragma once

#include "engine/base/ForEach.h"

#include <utility>

// Lists a type's fields once; templates, save records and JSON all read that list.
//
//   struct Reward {
//       int amount = 0;
//       std::string item;
//       FIELDS(Reward, amount, item)
//   };
//
// FIELDS_WITH_BASE also visits the base's fields, first. FIELDS_NAMED gives each field the key under which
// it is written: FIELDS_NAMED(Reward, (amount, "a"), (item, "i")).
#define FIELDS(Type, ...)                                                                                    \
public:                                                                                                      \
    template <class Visitor> static void DescribeFields([[maybe_unused]] Visitor&& visit) {                  \
        using Self = Type;                                                                                   \
        ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__)                                                           \
    }

#define FIELDS_WITH_BASE(Type, Base, ...)                                                                    \
public:                                                                                                      \
    template <class Visitor> static void DescribeFields(Visitor&& visit) {                                   \
        using Self = Type;                                                                                   \
        Base::DescribeFields(visit);                                                                         \
        ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__)                                                           \
    }

#define FIELDS_NAMED(Type, ...)                                                                              \
public:                                                                                                      \
    template <class Visitor> static void DescribeFields(Visitor&& visit) {                                   \
        using Self = Type;                                                                                   \
        ENGINE_FOR_EACH(ENGINE_FIELD_NAMED, __VA_ARGS__)                                                     \
    }

#define FIELDS_NAMED_WITH_BASE(Type, Base, ...)                                                              \
public:                                                                                                      \
    template <class Visitor> static void DescribeFields(Visitor&& visit) {                                   \
        using Self = Type;                                                                                   \
        Base::DescribeFields(visit);                                                                         \
        ENGINE_FOR_EACH(ENGINE_FIELD_NAMED, __VA_ARGS__)                                                     \
    }

#define ENGINE_FIELD(name) visit(#name, &Self::name);
#define ENGINE_FIELD_NAMED(pair) ENGINE_FIELD_PAIR pair
#define ENGINE_FIELD_PAIR(name, key) visit(key, &Self::name);

namespace engine {

template <class T>
concept HasFields = requires { T::DescribeFields([](const char*, auto) {}); };

// Calls visit(key, field) for each field of the record, in the order of its list.
template <class Record, class Visitor> void VisitFields(Record& record, Visitor&& visit) {
    std::remove_const_t<Record>::DescribeFields(
        [&](const char* key, auto member) { visit(key, record.*member); });
}

} // namespace engine
