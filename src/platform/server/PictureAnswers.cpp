// The game's drawings, each as a picture of its own: /pictures/NAME.png.
#include "engine/draw/gpu/Image.h"
#include "engine/store/Files.h"
#include "platform/server/ServerRequest.h"

#include <cstring>
#include <mutex>

using namespace engine;

namespace platform {

static Image CutOut(const Image& whole, const Json& place) {
    const int left = place.at("x"), top = place.at("y");
    Image part(place.at("w"), place.at("h"));
    for (int row = 0; row < part.Height(); ++row)
        std::memcpy(part.At(0, row), const_cast<Image&>(whole).At(left, top + row),
                    std::size_t(part.Width()) * 4);
    return part;
}

// As a file; empty when there is none of that name.
static std::string CutPicture(const std::string& name) {
    for (const Files::Path& atlas : Files::List(Files::ContentFolder() / "atlases", "", ".json")) {
        const Json sprites = ReadJsonFile(atlas).at("sprites");
        const auto found = sprites.find(name);
        if (found == sprites.end()) continue;
        const Image whole = Image::Load(Files::Path(atlas).replace_extension("png"));
        return CutOut(whole, *found).EncodePng();
    }
    return {};
}

// Each is cut once, for that takes long; by one at a time, for that takes much room.
static ServerReply TellPicture(ServerCall& call) {
    static auto& s_mutex = *new std::mutex;
    static auto& s_known = *new std::map<std::string, std::string>;
    const std::string name = Files::Path(call.path).stem().string();
    const std::lock_guard lock(s_mutex);
    auto known = s_known.find(name);
    if (known == s_known.end()) {
        const std::string picture = CutPicture(name);
        if (picture.empty()) return {404, Json::object()};
        known = s_known.emplace(name, picture).first;
    }
    return HttpReply{.body = known->second, .contentType = "image/png"};
}
static const ServerRequest s_tellPicture("GET", "/pictures/", TellPicture,
                                         {.isPublic = true, .hasOwnSteps = true});

} // namespace platform
