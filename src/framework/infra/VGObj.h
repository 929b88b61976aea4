#pragma once

#include "engine/json/JsonMapping.h"
#include "framework/services/VGException.h"

#include <string>

namespace game {

// Base of the requests to, and the answers of, the maker's services: records that know their JSON.
//
//   struct BuyRequest : VGObj<BuyRequest> {
//       std::string item;
//       FIELDS(BuyRequest, item)
//       bool Validate() const override { return !item.empty(); }
//   };
template <class Derived> class VGObj {
public:
    virtual ~VGObj() = default;
    virtual bool Validate() const = 0;

    std::string ToJson() const {
        return engine::JsonText(engine::ToJson(static_cast<const Derived&>(*this)));
    }
    // Members that the text lacks keep their values. Throws VGException 60400017 for what can't be read.
    Derived& FromJson(std::string_view text) {
        auto& self = static_cast<Derived&>(*this);
        try {
            engine::FillFromJson(engine::ParseJson(text), self);
        } catch (const engine::JsonError&) {
            throw VGExceptionHelper::CreateException(VGCoreErrors::JsonParseError, std::current_exception());
        }
        return self;
    }
};

} // namespace game
