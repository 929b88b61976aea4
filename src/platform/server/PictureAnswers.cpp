// The game's drawings, each as a picture of its own: /pictures/NAME.png.
#include "engine/draw/gpu/Image.h"
#include "engine/store/Files.h"
#include "platform/server/ServerRequest.h"

#include <cstring>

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

static ServerReply TellPicture(ServerCall& call) {
    const std::string name = Files::Path(call.path).stem().string();
    for (const Files::Path& atlas : Files::List(Files::ContentFolder() / "atlases", "", ".json")) {
        const Json sprites = ReadJsonFile(atlas).at("sprites");
        const auto found = sprites.find(name);
        if (found == sprites.end()) continue;
        const Image whole = Image::Load(Files::Path(atlas).replace_extension("png"));
        return HttpReply{.body = CutOut(whole, *found).EncodePng(), .contentType = "image/png"};
    }
    return {404, Json::object()};
}
static const ServerRequest s_tellPicture("GET", "/pictures/", TellPicture,
                                         {.isPublic = true, .isUnlimited = true});

} // namespace platform
