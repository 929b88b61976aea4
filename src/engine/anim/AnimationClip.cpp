#include "engine/anim/AnimationClip.h"

#include "engine/base/ColorText.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/object/TemplateReader.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <unordered_map>

namespace engine {
namespace {

using Track = AnimationClip::Track;

std::unordered_map<std::string, AnimationClipPtr>& Known() { // null: missing or broken
    static std::unordered_map<std::string, AnimationClipPtr> clips;
    return clips;
}

// "Child/Path:Component.field", "Child/Path:position.x", "active"
Track ParseTarget(std::string_view text) {
    Track track;
    if (const auto colon = text.find(':'); colon != text.npos) {
        track.child = text.substr(0, colon);
        text.remove_prefix(colon + 1);
    }
    const auto dot = text.find('.');
    const std::string_view first = text.substr(0, dot), second = dot == text.npos ? "" : text.substr(dot + 1);
    if (first == "position" || first == "rotation" || first == "scale" || first == "active") {
        track.field = first;
        if (second.empty()) return track;
        if (second != "x" && second != "y" && second != "z") throw FormatError("an axis is x, y or z");
        track.axis = second[0] - 'x';
    } else {
        if (second.empty()) throw FormatError("this is neither a place nor Component.field");
        track.component = first;
        track.field = second;
    }
    return track;
}

// The numbers that make up a value; none for one that can only jump.
std::vector<float> Numbers(const Json& value) {
    if (value.is_number()) return {value.get<float>()};
    if (value.is_array()) return value.get<std::vector<float>>();
    if (!value.is_string() || !value.get_ref<const std::string&>().starts_with('#')) return {};
    const auto color = ParseColor(value.get_ref<const std::string&>());
    return color ? std::vector{color->r, color->g, color->b, color->a} : std::vector<float>{};
}

void ParseKeys(const Json& keys, Track& track) {
    const std::size_t width = Numbers(keys.at(0).at(1)).size();
    if (width == 0) {
        for (const Json& key : keys) track.steps.emplace_back(key.at(0).get<float>(), key.at(1));
        return;
    }
    for (std::size_t i = 0; i < width; ++i) {
        Json curve = keys;
        for (Json& key : curve) key[1] = Numbers(key.at(1)).at(i);
        FromTemplate(curve, track.curves.emplace_back());
    }
}

float LastTime(const Track& track) {
    return track.steps.empty() ? track.curves[0].Length() : track.steps.back().first;
}

} // namespace

AnimationClipPtr AnimationClip::Parse(const std::string& name, const Json& json) {
    auto clip = std::make_shared<AnimationClip>();
    clip->name = name;
    const auto read = [&](const std::string& what, auto parse) {
        try {
            parse();
        } catch (const std::exception& error) {
            throw FormatError("Animation " + name + ", " + what + ": " + error.what());
        }
    };
    const Json curves = json.value("curves", Json::object());
    for (const auto& [target, keys] : curves.items()) {
        read(target, [&] {
            Track& track = clip->tracks.emplace_back(ParseTarget(target));
            ParseKeys(keys, track);
            clip->seconds = std::max(clip->seconds, LastTime(track));
        });
    }
    for (const Json& event : json.value("events", Json::array())) {
        read("events", [&] {
            const Value argument = event.size() > 2 ? HandlerArgument(event[2]) : Value();
            clip->events.push_back({event.at(0), event.at(1), argument});
            clip->seconds = std::max(clip->seconds, clip->events.back().time);
        });
    }
    std::ranges::stable_sort(clip->events, {}, &Event::time);
    read("length", [&] { clip->seconds = json.value("length", clip->seconds); });
    read("loop", [&] { clip->loop = EnumParse<TweenLoop>(json.value("loop", "None")).value(); });
    return clip;
}

AnimationClipPtr AnimationClip::Load(const std::string& name) {
    if (const auto known = Known().find(name); known != Known().end()) return known->second;
    const auto file = Files::FindContent("animations/" + name + ".json");
    if (file.empty()) {
        Log::Warning("There is no animation \"" + name + "\"");
        return nullptr;
    }
    AnimationClipPtr& clip = Known()[name]; // a broken one isn't read again
    try {
        clip = Parse(name, ReadJsonFile(file));
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }
    return clip;
}

void AnimationClip::Define(const std::string& name, AnimationClipPtr clip) {
    Known()[name] = std::move(clip);
}

void FromTemplate(const Json& json, AnimationClipPtr& clip) {
    clip = json.is_object() ? AnimationClip::Parse(json.value("name", "Default"), json)
                            : AnimationClip::Load(json.get<std::string>());
    if (!clip) clip = AnimationClip::Parse(json.get<std::string>(), Json::object()); // it ends at once
}

} // namespace engine
